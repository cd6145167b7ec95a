using Tessel.Core;

namespace Common;

public static class AuthenticateUtils
{
    /// <summary>The sign by which a request proves that it comes from one of our tools; it changes each midnight.</summary>
    public static string CalcRequestSign(string user, int msgType)
    {
        var today = TimeUtil.GetTimeDesc("yyyyMMdd");
        return EnctryptUtil.Md5($"#{user}#{msgType}#{today}#{SharedSecrets.Current.SignWord}#", "UTF-8").ToLowerInvariant();
    }
}
