using Common;
using Engine;

namespace Client;

/// <summary>
/// A button that invites a player to the local player's team, which is created first if necessary. After that, the same player can't be
/// invited again for a while.
/// </summary>
public sealed class InviteBtn : Component
{
    public Button? myInviteBtn;

    /// <summary>Shown while an invitation is pending. It contains a <see cref="CountdownUI"/> for the remaining time.</summary>
    public SceneObject myHasInviteObj;

    /// <summary>Seconds until the same player can be invited again.</summary>
    public int myInviteTime = 15;

    /// <summary>Raised with the id of a player who has been invited.</summary>
    public static event Action<int>? Invited;

    int myPlayerId;
    PlayerBriefStatus? myStatus;

    public void Init(int playerId, PlayerBriefStatus stats)
    {
        (myPlayerId, myStatus) = (playerId, stats);
        this.StopRoutines();
        Refresh();
    }

    protected override void WhenCreated()
    {
        myInviteBtn?.Clicked += Click;
        Hide();
        var team = TeamManager.Instance;
        this.Listen(team, nameof(team.OnTeamJoin), (TeamPlayerInfo guest, int _, int _) =>
        {
            team.InviteExpiry.Remove(guest.PlayerId);
            if (guest.PlayerId == myPlayerId) Hide();
        });
        this.Listen(team, nameof(team.OnTeamLeave), (int playerId) =>
        {
            if (playerId == myPlayerId) Refresh();
        });
        // The local player has left the team, so its members can be invited again.
        this.Listen(team, nameof(team.OnKicked), Refresh);
        this.Listen(typeof(InviteBtn), nameof(Invited), (int playerId) =>
        {
            if (playerId == myPlayerId && Obj.ActiveInTree) Refresh();
        });
    }

    /// <summary>Hides the button, for example until it is known whether the player is online.</summary>
    public void Hide()
    {
        myHasInviteObj.Active = false;
        myInviteBtn?.Obj.Active = false;
    }

    void Refresh()
    {
        var isSelfOrMember = myPlayerId == MeManager.Instance.PlayerId || MeManager.MainTeam?.FindPlayerInfo(myPlayerId) != null;
        var canInvite = !isSelfOrMember && myStatus is { Online: true, InGame: false };
        var expiry = TeamManager.Instance.InviteExpiry.GetValueOrDefault(myPlayerId);
        // Rounded first, because a floating-point error must not add a second.
        var secondsLeft = (int)Math.Ceiling(Math.Round(expiry - Time.RealSeconds, 3));
        myHasInviteObj.Active = canInvite && secondsLeft > 0;
        myInviteBtn?.Obj.Active = canInvite && secondsLeft <= 0;
        if (!myHasInviteObj.Active) return;
        myHasInviteObj.FindInChildren<CountdownUI>()?.StartCountdown(secondsLeft);
        this.StopRoutines();
        this.After(secondsLeft, Refresh);
    }

    void Click()
    {
        if (MeManager.MainTeam != null) Invite();
        else if (TeamManager.CheckCanJoin() && MeManager.Instance.SelectedGameInfo is { } mode) MatchLauncher.CreateTeam(mode, Invite);
    }

    void Invite()
    {
        var guest = myPlayerId;
        OperPlayerTeamInvite.DoOperation(guest, (_, _) =>
        {
            TeamManager.Instance.InviteExpiry[guest] = Time.RealSeconds + myInviteTime;
            Invited?.Invoke(guest);
        });
    }
}
