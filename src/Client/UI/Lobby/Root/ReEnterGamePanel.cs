using Common;
using Engine;

namespace Client;

/// <summary>
/// Window that asks whether the player wants to return to a match that is still running. Closing it doesn't answer the question, which is
/// then asked again when the player wants to start another match.
/// </summary>
public sealed class ReEnterGamePanel : Component
{
    public Text myText;
    public Button myReturnBtn, myLeaveBtn;

    /// <param name="mode">Class id of the match's mode.</param>
    public static void Popup(int mode) => Open(mode);

    /// <summary>Asks about a match that may have ended, because the server hasn't confirmed that it is still running.</summary>
    public static void PopupUnconfirmed(int mode) => Open(mode)?.CheckStillRunning();

    static ReEnterGamePanel? Open(int mode)
    {
        if (GameManager.Instance.GetGameInfo(mode) is not { } info) return null;
        var panel = WindowManager.Open<ReEnterGamePanel>();
        panel.Ask(info);
        return panel;
    }

    protected override void WhenCreated()
    {
        myReturnBtn.Clicked += () => Answer(LobbyManager.Instance.ResumeGame);
        myLeaveBtn.Clicked += () => Answer(static () => LobbyManager.Instance.ExitGame(null));
    }

    protected override void WhenEnabled()
    {
        this.Listen(MeManager.Instance, nameof(MeManager.OnPlayerUpdate), CheckStillRunning);
        this.Listen(ConnectManager.Instance, nameof(ConnectManager.OnReConnectPlayerSuccess), CheckStillRunning);
    }

    /// <summary>Shows the result if the match has ended while the player was disconnected or undecided.</summary>
    void CheckStillRunning()
    {
        if (MeManager.MainPlayer is not { Id: var me }) return;
        OperPlayerGetStatus.DoOperation([me], (reply, _) =>
        {
            var hasEnded = reply?.StatusDict.GetValueOrDefault(me) is { InGame: false };
            if (hasEnded && this.IsEnabledInTree()) Answer(LobbyManager.Instance.ResumeGame);
        });
    }

    void Ask(GameInfo mode)
    {
        var texts = LanguageManager.Instance;
        var hasPenalty = mode.HasLeavePenalty(MeManager.MainPlayer!);
        var question = texts.FormatText(hasPenalty ? "msg_back_game_cost" : "msg_back_game", texts.GetText(mode.Name));
        myText.Content = $"{ConnectManager.Instance.GameExitReason}\n{question}".Trim();
    }

    void Answer(Action action)
    {
        WindowManager.Instance.Close(Obj);
        action();
    }
}
