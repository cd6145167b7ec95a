using Common;
using Engine;

namespace Client;

/// <summary>A seat in the team's room, which is either taken or free.</summary>
public sealed class TeamCharacterItem : Component
{
    public RemoteIcon myPlayerImage;

    /// <summary><see cref="mySelfNameText"/> is for the local player, whose name has a different style.</summary>
    public Text myNameText, mySelfNameText;

    public SceneObject myLeaderObj, myEmpytObj;
    public SceneObject? myMeObj, myRobotObj;

    /// <summary>A mark for players who have lost their connection or closed the game.</summary>
    public PlayerStateText? myState;

    /// <summary>Null if the seat is free.</summary>
    public TeamPlayerInfo? myPlayerInfo { get; private set; }

    public int myIndex { get; private set; }
    public int myFaction { get; private set; }

    public bool IsMe => myPlayerInfo != null && myPlayerInfo.PlayerId == MeManager.MainPlayer?.Id;

    public void Init(int faction, int index, TeamPlayerInfo? playerInfo)
    {
        (myFaction, myIndex) = (faction, index);
        myPlayerInfo = playerInfo;
        var isTaken = playerInfo != null;
        (myEmpytObj.Active, myPlayerImage.Obj.Active) = (!isTaken, isTaken);
        (mySelfNameText.Obj.Active, myNameText.Obj.Active) = (IsMe, isTaken && !IsMe);
        myLeaderObj.Active = isTaken && playerInfo!.PlayerId == MeManager.MainTeam?.TeamLeaderId;
        myMeObj?.Active = IsMe;
        myRobotObj?.Active = playerInfo is { IsRobot: true };
        if (playerInfo is { IsRobot: false } && !IsMe) myState?.Init(playerInfo.PlayerId);
        else myState?.Clear();
        if (playerInfo == null) return;
        myPlayerImage.Init(playerInfo.Icon);
        (IsMe ? mySelfNameText : myNameText).Content = DisplayName.Of(playerInfo.Name);
    }
}
