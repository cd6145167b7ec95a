using System.Globalization;
using Engine;

namespace Client;

/// <summary>A button that opens the <see cref="GMPanel"/>, but only for game masters.</summary>
public sealed class GMBtn : Component
{
    public Button? myButton;

    protected override void WhenCreated() => (myButton?.Obj ?? Obj).WhenClicked(() =>
    {
        if (MeManager.MainPlayer is { IsGM: true }) WindowManager.Instance.Popup(WindowName.GM_PANEL);
    });
}

/// <summary>A window in which game masters can watch a match, and open the lists of players and servers.</summary>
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

    /// <summary>Asks the server to let the player watch a match. The match opens when the server's message for it arrives.</summary>
    public static void Observe(int gameId, int playerId) =>
        OperPlayerObserveGame.DoOperation(gameId, playerId, static () => MessageDialog.PopupTranslated("gm_watch_failed"));

    protected override void CancelBtnClickHandler() => WindowManager.Instance.Close(Obj);

    /// <summary>Starts watching a match by its id or by the id of a player in it.</summary>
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
