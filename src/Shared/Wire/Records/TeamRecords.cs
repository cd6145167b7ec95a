namespace Common;

/// <summary>Forms a team.</summary>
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

/// <summary>Joins a team.</summary>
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

/// <summary>Takes a free seat of the team, or asks for a taken one.</summary>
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

/// <summary>Invites a player into the own team.</summary>
public class PlayerTeamInviteRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Sends a player out of the own team.</summary>
public class PlayerTeamKickRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Changes seats with a player.</summary>
public class PlayerTeamSwitchRequest : TeamRequestData
{
    public int TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Puts a robot into the own team.</summary>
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

/// <summary>Moves the own team to another game class.</summary>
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

/// <summary>The team that the player joined.</summary>
public class TeamResponse : ResponseData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

/// <summary>A player invites into his team.</summary>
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

/// <summary>The player's new team.</summary>
public class TeamCreateMsg : MessageData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}

/// <summary>A player joined the team.</summary>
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

/// <summary>A player left the team.</summary>
public class TeamPlayerLeaveMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>A player took another seat.</summary>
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

/// <summary>A player would like to change seats.</summary>
public class TeamPlayerAskSitMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>A player was sent out of the team.</summary>
public class TeamKickMsg : MessageData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Two players changed seats.</summary>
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

/// <summary>The team as it is after it moved to another game class.</summary>
public class TeamTransferMsg : MessageData
{
    public Team? Team;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Team);
    }
}
