using Common;
using Engine;

namespace Client;

/// <summary>A seat of the team room: who sits there, or that it is free.</summary>
public sealed class TeamCharacterItem : Component
{
    public RemoteIcon myPlayerImage;

    /// <summary>The own name looks other than those of the rest.</summary>
    public Text myNameText, mySelfNameText;

    public SceneObject myLeaderObj, myEmpytObj;
    public SceneObject? myMeObj, myRobotObj;

    /// <summary>Marks somebody who has lost his line or closed his window.</summary>
    public PlayerStateText? myState;

    /// <summary>None for a free seat.</summary>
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
