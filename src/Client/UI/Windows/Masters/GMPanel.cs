using System.Globalization;
using Engine;

namespace Client;

/// <summary>Opens the window of game masters, for them alone.</summary>
public sealed class GMBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(() =>
    {
        if (MeManager.MainPlayer is { IsGM: true }) WindowManager.Instance.Popup(WindowName.GM_PANEL);
    });
}

/// <summary>Leads a game master into a match to watch it, and to the lists of players and servers.</summary>
public sealed class GMPanel : ConfirmPanel
{
    public Button myGameListBtn, myGaMaInfoListBtn;
    public InputField GameId, PlayerId;
    public UGUITweenController myBlinkTweenGameId, myBlinkTweenPlayerId;

    protected override void WhenCreated()
    {
        base.WhenCreated();
        myGameListBtn.Clicked += GMGameListPanel.Open;
        myGaMaInfoListBtn.Clicked += GMGaMaInfoListPanel.Open;
    }

    /// <summary>Sends the player into a match as a watcher. The way there begins with a message of the server.</summary>
    public static void Observe(int gameId, int playerId) =>
        OperPlayerObserveGame.DoOperation(gameId, playerId, static () => MessageDialog.PopupTranslated("gm_watch_failed"));

    protected override void CancelBtnClickHandler() => WindowManager.Instance.Close(Obj);

    /// <summary>One of the two numbers is enough.</summary>
    protected override void ConfirmBtnClickHandler()
    {
        var hasPlayer = int.TryParse(PlayerId.Text, CultureInfo.InvariantCulture, out var playerId);
        var hasGame = int.TryParse(GameId.Text, CultureInfo.InvariantCulture, out var gameId);
        if (hasPlayer || hasGame)
        {
            Observe(gameId, playerId);
            return;
        }
        myBlinkTweenGameId.BeginPlay();
        myBlinkTweenPlayerId.BeginPlay();
    }
}
