using Tessel.Core;

namespace Common;

public static class AuthenticateUtils
{
    /// <summary>
    /// Returns the signature that proves that a request comes from one of our tools. It changes every day at midnight, local time.
    /// </summary>
    public static string CalcRequestSign(string user, int msgType)
    {
        var today = TimeUtil.GetTimeDesc("yyyyMMdd");
        return EnctryptUtil.Md5($"#{user}#{msgType}#{today}#{SharedSecrets.Current.SignWord}#", "UTF-8").ToLowerInvariant();
    }
}
