using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Tells whether somebody is there, plays or is away, and follows that while it is seen. All rows of a list ask together.
/// </summary>
public sealed class PlayerStateText : Component
{
    public Text myStatusText;
    public Colour myOnlineColor, myOfflineColor;

    /// <summary>Invites him if he is there.</summary>
    public InviteBtn? myInviteBtn;

    /// <summary>Shown only while he is away.</summary>
    public SceneObject? myAwayObj;

    /// <summary>Who asks in this frame.</summary>
    static readonly List<PlayerStateText> pendingTexts = [];

    int myPlayerID;
    (bool Online, bool InGame)? shownStatus;

    public void Init(int playerId)
    {
        if (myPlayerID != playerId) Clear();
        (myPlayerID, shownStatus) = (playerId, null);
        pendingTexts.Add(this);
        this.StopRoutines();
        Run(Follow());
    }

    /// <summary>There is nobody to tell of.</summary>
    public void Clear()
    {
        this.StopRoutines();
        pendingTexts.Remove(this);
        myPlayerID = 0;
        myInviteBtn?.Hide();
        myAwayObj?.Active = false;
    }

    IEnumerator Follow()
    {
        const float pause = 2;
        while (true)
        {
            yield return Wait.Seconds(pause);
            pendingTexts.Add(this);
        }
    }

    protected override void LateFrame()
    {
        if (pendingTexts.Count == 0) return;
        var texts = pendingTexts.ToList();
        pendingTexts.Clear();
        OperPlayerGetStatus.DoOperation([.. texts.Select(static text => text.myPlayerID).Distinct()], (reply, _) =>
        {
            foreach (var text in texts)
                if (text.IsAlive() && reply?.StatusDict.GetValueOrDefault(text.myPlayerID) is { } status) text.Show(status);
        });
    }

    void Show(PlayerBriefStatus status)
    {
        // Whoever was just invited isn't invited anew, unless something has changed.
        if (shownStatus == (status.Online, status.InGame)) return;
        shownStatus = (status.Online, status.InGame);
        myStatusText.Content = GetStatusText(status);
        myStatusText.Colour = status.Online ? myOnlineColor : myOfflineColor;
        myInviteBtn?.Init(myPlayerID, status);
        myAwayObj?.Active = !status.Online;
    }

    static string GetStatusText(PlayerBriefStatus status)
    {
        var texts = LanguageManager.Instance;
        if (!status.Online) return texts.GetText("offline");
        return texts.GetText(status.InGame ? "ingame" : "online");
    }
}

/// <summary>The number by which others find the own player.</summary>
public sealed class PlayerIdText : PlayerUIBase
{
    public Text myText;

    protected override void HandlePlayerUpdate() =>
        myText.Content = $"{LanguageManager.Instance.GetText("player_number")} {MeManager.MainPlayer!.Id}";
    protected override void HandleLanguageUpdate() => HandlePlayerUpdate();
}
