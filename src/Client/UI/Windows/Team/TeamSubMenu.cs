using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>What the player can do with a seat of his team. It shows only what applies.</summary>
public sealed class TeamSubMenu : Component
{
    /// <summary>Seconds for which asking the same one again only repeats what was said.</summary>
    const double SwapPause = 2;

    public Popover myBeside;
    public Button myAddFriendBtn, myExchangeBtn, myKickBtn;

    /// <summary>Where the menu lies, seen from the seat.</summary>
    public Vector3 myOffset;

    TeamCharacterItem? myItem;
    TeamPanel? myTeamPanel;

    /// <summary>Who sat there when it opened, and who was asked last for his seat.</summary>
    int mySeatedPlayerId, lastAskedId;
    double myLastSwitchTime;

    /// <summary>Whether it is open at a seat.</summary>
    public bool IsAt(TeamCharacterItem seat) => Obj.Active && myItem == seat;

    public void Init(TeamPanel teamPanel, TeamCharacterItem item)
    {
        (myTeamPanel, myItem) = (teamPanel, item);
        myBeside.myOpener = item.Obj;
        var sitting = item.myPlayerInfo;
        mySeatedPlayerId = sitting?.PlayerId ?? 0;
        myKickBtn.Obj.Active = sitting != null && teamPanel.IsLeader;
        myExchangeBtn.Obj.Active = sitting is not { IsRobot: true };
        myAddFriendBtn.Obj.Active = sitting is { IsRobot: false };
    }

    /// <summary>Goes away when its member has left the seat: nothing that was meant for him befalls the next one.</summary>
    public void Follow()
    {
        if (myItem?.myPlayerInfo?.PlayerId != mySeatedPlayerId) Obj.Active = false;
    }

    protected override void WhenStarted()
    {
        myAddFriendBtn.Clicked += () =>
        {
            if (myItem?.myPlayerInfo is { } sitting) PlayerInfoPanel.Popup(sitting.PlayerId);
            myTeamPanel!.CloseSubMenu();
        };
        myKickBtn.Clicked += () =>
        {
            if (myItem?.myPlayerInfo is { } sitting) OperPlayerTeamKick.DoOperation(sitting.PlayerId);
            myTeamPanel!.CloseSubMenu();
        };
        myExchangeBtn.Clicked += Swap;
    }

    void Swap()
    {
        var seat = myItem!;
        if (seat.myPlayerInfo is not { } sitting) OperPlayerTeamSit.DoOperation(seat.myIndex, seat.myFaction);
        else if (sitting.PlayerId == lastAskedId && Time.Seconds - myLastSwitchTime < SwapPause)
        {
            ShowSwapRequested(sitting);
            return;
        }
        else OperPlayerTeamAskSit.DoOperation(seat.myIndex, seat.myFaction, (_, _) =>
        {
            (lastAskedId, myLastSwitchTime) = (sitting.PlayerId, Time.Seconds);
            ShowSwapRequested(sitting);
        });
        myTeamPanel!.CloseSubMenu();
    }

    static void ShowSwapRequested(TeamPlayerInfo sitting) =>
        BroadcastManager.Instance.SystemMsg(LanguageManager.Instance.FormatText("ask_team_sit", DisplayName.Of(sitting.Name)));
}
