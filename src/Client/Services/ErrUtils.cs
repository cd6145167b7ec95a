using Common;

namespace Client;

public static class ErrUtils
{
    /// <summary>What a result code means to the player.</summary>
    public static string ErrStr(int code) => LanguageManager.Instance.GetErrText(code);

    /// <summary>
    /// Tells the player why the server has refused what he asked for, unless he is being asked about his own match already.
    /// </summary>
    public static void ShowError(int code)
    {
        var isAsked = code == ErrCode.PLAYER_IN_GAME && WindowManager.Instance.IsWindowPopup(WindowName.RE_ENTER_GAME_PANEL);
        if (!isAsked) MessageDialog.Popup(ErrStr(code));
    }
}
