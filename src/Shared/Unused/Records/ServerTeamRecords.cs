namespace Common;

/// <summary>Request to add a robot to a team.</summary>
public class PlayerRobotTeamJoinRequest : TeamRequestData
{
    public int TeamId, Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Int32(ref Faction);
    }
}

/// <summary>An invitation that is forwarded to the invited player's server.</summary>
public class PlayerInviteJoinTeamRequest : AAAPlayerTransferRequest
{
    public int TeamId;
    public TeamPlayerInfo? PlayerInfo;
    public int GameClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Record(ref PlayerInfo);
        w.Int32(ref GameClassId);
    }
}
