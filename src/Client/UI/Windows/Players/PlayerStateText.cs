using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A label that shows whether a player is online, in a match or offline, and keeps itself up to date. All labels that need an update in
/// the same frame share one request.
/// </summary>
public sealed class PlayerStateText : Component
{
    public Text myStatusText;
    public Colour myOnlineColor, myOfflineColor;

    /// <summary>A button that invites the player if they are online and not in a match.</summary>
    public InviteBtn? myInviteBtn;

    /// <summary>Shown only while the player is offline.</summary>
    public SceneObject? myAwayObj;

    /// <summary>Labels that need an update in this frame.</summary>
    static readonly List<PlayerStateText> pendingLabels = [];

    int myPlayerID;
    (bool Online, bool InGame)? shownStatus;

    public void Init(int playerId)
    {
        if (myPlayerID != playerId) Clear();
        (myPlayerID, shownStatus) = (playerId, null);
        pendingLabels.Add(this);
        this.StopRoutines();
        Run(PollStatus());
    }

    /// <summary>Stops the updates, because there is no player to show.</summary>
    public void Clear()
    {
        this.StopRoutines();
        pendingLabels.Remove(this);
        myPlayerID = 0;
        myInviteBtn?.Hide();
        myAwayObj?.Active = false;
    }

    IEnumerator PollStatus()
    {
        const float intervalSeconds = 2;
        while (true)
        {
            yield return Wait.Seconds(intervalSeconds);
            pendingLabels.Add(this);
        }
    }

    protected override void LateFrame()
    {
        if (pendingLabels.Count == 0) return;
        var labels = pendingLabels.ToList();
        pendingLabels.Clear();
        OperPlayerGetStatus.DoOperation([.. labels.Select(static label => label.myPlayerID).Distinct()], (reply, _) =>
        {
            foreach (var label in labels)
                if (label.IsAlive() && reply?.StatusDict.GetValueOrDefault(label.myPlayerID) is { } status) label.Show(status);
        });
    }

    void Show(PlayerBriefStatus status)
    {
        // Skip unchanged statuses, because updating the button would restart the countdown of a pending invitation.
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
