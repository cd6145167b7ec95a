using Common;
using Engine;

namespace Client;

/// <summary>
/// Invites somebody into the player's team, then waits a while before it offers that again. Who has no team makes one by it.
/// </summary>
public sealed class InviteBtn : Component
{
    public Button? myInviteBtn;

    /// <summary>Shown while the other one thinks. A <see cref="CountdownUI"/> in it tells for how long.</summary>
    public SceneObject myHasInviteObj;

    /// <summary>In seconds.</summary>
    public int myInviteTime = 15;

    /// <summary>Until when each player thinks. A friend stands in more than one list.</summary>
    static readonly Dictionary<int, double> inviteExpiry = [];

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
            inviteExpiry.Remove(guest.PlayerId);
            if (guest.PlayerId == myPlayerId) Hide();
        });
        this.Listen(team, nameof(team.OnTeamLeave), (int playerId) =>
        {
            if (playerId == myPlayerId) Refresh();
        });
    }

    /// <summary>Until it is known whether somebody is there, he can't be invited.</summary>
    public void Hide()
    {
        myHasInviteObj.Active = false;
        myInviteBtn?.Obj.Active = false;
    }

    void Refresh()
    {
        var isHere = myPlayerId == MeManager.Instance.PlayerId || MeManager.MainTeam?.FindPlayerInfo(myPlayerId) != null;
        var canCome = !isHere && myStatus is { Online: true, InGame: false };
        // The last digits of a sum of seconds must not add one.
        var left = (int)Math.Ceiling(Math.Round(inviteExpiry.GetValueOrDefault(myPlayerId) - Time.RealSeconds, 3));
        myHasInviteObj.Active = canCome && left > 0;
        myInviteBtn?.Obj.Active = canCome && left <= 0;
        if (!myHasInviteObj.Active) return;
        myHasInviteObj.FindInChildren<CountdownUI>()?.StartCountdown(left);
        this.StopRoutines();
        this.After(left, Refresh);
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
            inviteExpiry[guest] = Time.RealSeconds + myInviteTime;
            if (this.IsAlive() && guest == myPlayerId && Obj.ActiveInTree) Refresh();
        });
    }
}
