namespace Common;

public class PlayerTeamCreateRequest : PlayerRequestData
{
    public int GameClassId;
    public bool IsPrivate;
    public int Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameClassId);
        w.Bool(ref IsPrivate);
        w.Int32(ref Faction);
    }
}

public class PlayerTeamJoinRequest : TeamRequestData
{
    public int TeamId, GameClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Int32(ref GameClassId);
    }
}

/// <summary>Request to take a free seat in the team, or to ask another player for their seat.</summary>
public class PlayerTeamSitRequest : TeamRequestData
{
    public int Faction, Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.SByte(ref Faction);
        w.Byte(ref Index);
    }
}

/// <summary>Request to invite a player to the sender's team.</summary>
public class PlayerTeamInviteRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Request to remove a player from the sender's team.</summary>
public class PlayerTeamKickRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Request to swap seats with a player.</summary>
public class PlayerTeamSwitchRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Request to add a robot to the sender's team.</summary>
public class PlayerTeamAddRobotRequest : TeamRequestData
{
    public int Faction, RobotType;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Faction);
        w.Int32(ref RobotType);
    }
}

/// <summary>Request to change the mode of the sender's team.</summary>
public class PlayerTeamTransferRequest : TeamRequestData
{
    public int GameClassId;
    public bool IsPrivate;
    public int Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Bool(ref IsPrivate);
        w.SByte(ref Faction);
    }
}

/// <summary>The team that the player has joined.</summary>
public class TeamResponse : ResponseData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

/// <summary>An invitation to join another player's team.</summary>
public class PlayerInviteJoinTeamMsg : MessageData
{
    public int TeamId;
    public TeamPlayerInfo? PlayerInfo;
    public string GameName;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Record(ref PlayerInfo);
        w.String(ref GameName);
    }
}

/// <summary>The team that the player has created or returned to.</summary>
public class TeamCreateMsg : MessageData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

public class TeamPlayerJoinMsg : MessageData
{
    public TeamPlayerInfo? PlayerInfo;
    public int Faction, Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref PlayerInfo);
        w.Int32(ref Faction);
        w.Int32(ref Index);
    }
}

public class TeamPlayerLeaveMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Sent when a player takes another seat.</summary>
public class TeamPlayerSitMsg : MessageData
{
    public int PlayerId, Faction, Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref Faction);
        w.Int32(ref Index);
    }
}

/// <summary>Sent when another player asks for this player's seat.</summary>
public class TeamPlayerAskSitMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Sent when a player is removed from the team.</summary>
public class TeamKickMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Sent when two players swap seats.</summary>
public class TeamPlayerSwitchMsg : MessageData
{
    public int PlayerId, TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>The team after its mode or its leader has changed.</summary>
public class TeamTransferMsg : MessageData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}
