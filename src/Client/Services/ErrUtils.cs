using Common;

namespace Client;

public static class ErrUtils
{
    /// <summary>Returns the message that players see for a result code.</summary>
    public static string ErrStr(int code) => LanguageManager.Instance.GetErrText(code);

    /// <summary>
    /// Shows the player why the server has rejected a request. If the reason is a running match, and the player is already being asked
    /// whether to return to it, nothing is shown.
    /// </summary>
    public static void ShowError(int code)
    {
        var isAsked = code == ErrCode.PLAYER_IN_GAME && WindowManager.Instance.IsWindowPopup(WindowName.RE_ENTER_GAME_PANEL);
        if (!isAsked) MessageDialog.Popup(ErrStr(code));
    }
}
