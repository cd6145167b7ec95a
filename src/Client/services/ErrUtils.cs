namespace Client;

public static class ErrUtils
{
    /// <summary>What a result code means to the player.</summary>
    public static string ErrStr(int code) => LanguageManager.Instance.GetErrText(code);
}
