using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Tells whether somebody is there, plays or is away.</summary>
public sealed class PlayerStateText : Component
{
    public Text myStatusText;
    public Colour myOnlineColor, myOfflineColor;

    int myPlayerID;

    // waits for InviteBtn: Init with the player and his status, if the row has such a button
    public void Init(int playerId)
    {
        myPlayerID = playerId;
        OperPlayerGetStatus.DoOperation([playerId], (reply, _) =>
        {
            // A row of a list may stand for somebody else by now.
            if (!this.IsAlive() || myPlayerID != playerId || reply?.StatusDict.GetValueOrDefault(playerId) is not { } status) return;
            myStatusText.Content = LanguageManager.Instance.GetText(!status.Online ? "offline" : status.InGame ? "ingame" : "online");
            myStatusText.Colour = status.Online ? myOnlineColor : myOfflineColor;
        });
    }
}

/// <summary>The number by which others find the own player.</summary>
public sealed class PlayerIdText : Component
{
    public Text myText;

    protected override void WhenStarted() => myText.Content = $"{MeManager.MainPlayer!.Id}";
}
