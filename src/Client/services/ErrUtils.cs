namespace Client;

public static class ErrUtils
{
    /// <summary>What a result code means to the player.</summary>
    public static string ErrStr(int code) => LanguageManager.Instance.GetErrText(code);

    /// <summary>Tells the player why the server has refused what he asked for.</summary>
    public static void Tell(int code) => MessageDialog.Popup(ErrStr(code));
}
