using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The menu of a seat in the team's room. It only shows the actions that are possible.</summary>
public sealed class TeamSubMenu : Component
{
    /// <summary>Seconds until the same player can be asked again to swap seats. Before that, a click only repeats the message.</summary>
    const double SwapPause = 2;

    public Popover myBeside;
    public Button myAddFriendBtn, myExchangeBtn, myKickBtn;

    /// <summary>The position of the menu relative to the seat.</summary>
    public Vector3 myOffset;

    TeamCharacterItem? myItem;
    TeamPanel? myTeamPanel;

    /// <summary><see cref="mySeatedPlayerId"/> is the player who had the seat when the menu opened.</summary>
    int mySeatedPlayerId, lastAskedPlayerId;
    double myLastSwitchTime;

    public bool IsOpenFor(TeamCharacterItem seat) => Obj.Active && myItem == seat;

    public void Init(TeamPanel teamPanel, TeamCharacterItem item)
    {
        (myTeamPanel, myItem) = (teamPanel, item);
        myBeside.myOpener = item.Obj;
        var occupant = item.myPlayerInfo;
        mySeatedPlayerId = occupant?.PlayerId ?? 0;
        myKickBtn.Obj.Active = occupant != null && teamPanel.IsLeader;
        myExchangeBtn.Obj.Active = occupant is not { IsRobot: true };
        myAddFriendBtn.Obj.Active = occupant is { IsRobot: false };
    }

    /// <summary>Closes the menu if its player has left the seat, so that no action affects the next player there.</summary>
    public void CloseIfPlayerLeft()
    {
        if (myItem?.myPlayerInfo?.PlayerId != mySeatedPlayerId) Obj.Active = false;
    }

    protected override void WhenStarted()
    {
        myAddFriendBtn.Clicked += () =>
        {
            if (myItem?.myPlayerInfo is { } occupant) PlayerInfoPanel.Popup(occupant.PlayerId);
            myTeamPanel!.CloseSubMenu();
        };
        myKickBtn.Clicked += () =>
        {
            if (myItem?.myPlayerInfo is { } occupant) OperPlayerTeamKick.DoOperation(occupant.PlayerId);
            myTeamPanel!.CloseSubMenu();
        };
        myExchangeBtn.Clicked += Swap;
    }

    void Swap()
    {
        var seat = myItem!;
        if (seat.myPlayerInfo is not { } occupant) OperPlayerTeamSit.DoOperation(seat.myIndex, seat.myFaction);
        else if (occupant.PlayerId == lastAskedPlayerId && Time.Seconds - myLastSwitchTime < SwapPause)
        {
            ShowSwapRequested(occupant);
            return;
        }
        else OperPlayerTeamAskSit.DoOperation(seat.myIndex, seat.myFaction, (_, _) =>
        {
            (lastAskedPlayerId, myLastSwitchTime) = (occupant.PlayerId, Time.Seconds);
            ShowSwapRequested(occupant);
        });
        myTeamPanel!.CloseSubMenu();
    }

    static void ShowSwapRequested(TeamPlayerInfo occupant) =>
        BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.FormatText("ask_team_sit", DisplayName.Of(occupant.Name)));
}
