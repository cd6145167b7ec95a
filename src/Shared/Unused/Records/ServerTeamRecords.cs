namespace Common;

/// <summary>A robot joins a team.</summary>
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

/// <summary>An invitation, on its way to the player server of who is invited.</summary>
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
