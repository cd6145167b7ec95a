using System.Collections;
using Base;
using Engine;

namespace Client;

/// <summary>Tells whether somebody is there, plays or is away, and follows that while it is seen.</summary>
public sealed class PlayerStateText : Component
{
    public Text myStatusText;
    public Colour myOnlineColor, myOfflineColor;

    /// <summary>Invites him if he is there.</summary>
    public InviteBtn? myInviteBtn;

    int myPlayerID;
    (bool Online, bool InGame)? shown;

    public void Init(int playerId)
    {
        if (myPlayerID != playerId) myInviteBtn?.Hide();
        (myPlayerID, shown) = (playerId, null);
        Ask();
        this.StopRoutines();
        Run(Follow());
    }

    IEnumerator Follow()
    {
        const float pause = 5;
        while (true)
        {
            yield return Wait.Seconds(pause);
            Ask();
        }
    }

    void Ask()
    {
        var playerId = myPlayerID;
        OperPlayerGetStatus.DoOperation([playerId], (reply, _) =>
        {
            // A row of a list may stand for somebody else by now.
            if (!this.IsAlive() || myPlayerID != playerId || reply?.StatusDict.GetValueOrDefault(playerId) is not { } status) return;
            // Whoever was just invited isn't invited anew, unless something has changed.
            if (shown == (status.Online, status.InGame)) return;
            shown = (status.Online, status.InGame);
            myStatusText.Content = LanguageManager.Instance.GetText(!status.Online ? "offline" : status.InGame ? "ingame" : "online");
            myStatusText.Colour = status.Online ? myOnlineColor : myOfflineColor;
            myInviteBtn?.Init(playerId, status);
        });
    }
}

/// <summary>The number by which others find the own player.</summary>
public sealed class PlayerIdText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() => myText.Content = $"{LanguageManager.Instance.GetText("player_number")} {MeManager.MainPlayer!.Id}";
    protected override void HandleLanguageUpdate() => HandlePlayerUpdate();
}
