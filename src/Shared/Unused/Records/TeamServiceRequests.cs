/*
 * Defines the requests that create a team, change its players, robots, mode or status, and start
 * its match. Each one extends TeamRequestData and serializes the base fields first, then its own
 * in the order of the calls in Fields. Some requests name the team by TeamId, while others give
 * only the PlayerId and add no team of their own. The same value can have a different width in
 * different requests, so sender and receiver must use the same type.
 */
namespace Common;

/// <summary>Request to create a team with its first player.</summary>
public class TeamCreateRequest : TeamRequestData
{
    public int GameClassId;
    public TeamPlayerInfo? PlayerInfo;
    public bool IsPrivate;
    /// <summary>
    /// Starts at 0, unlike in TeamPlayerJoinRequest, so a sender that leaves it unset doesn't send
    /// -1.
    /// </summary>
    public int Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameClassId);
        w.Record(ref PlayerInfo);
        w.Bool(ref IsPrivate);
        w.Int32(ref Faction);
    }
}

/// <summary>Request to add a player to a team, on any side unless Faction specifies one.</summary>
public class TeamPlayerJoinRequest : TeamRequestData
{
    public int TeamId;
    public TeamPlayerInfo? PlayerInfo;
    /// <summary>
    /// The default of -1 means that no side is specified; it is sent like any other value.
    /// </summary>
    public int Faction = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Record(ref PlayerInfo);
        w.Int32(ref Faction);
    }
}

public class TeamPlayerLeaveRequest : TeamRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

public class TeamPlayerSitRequest : TeamRequestData
{
    public int PlayerId, Faction, Index;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        // The signed byte holds -128 to 127, so a Faction of -1 still fits.
        w.SByte(ref Faction);
        // Index is unsigned here, so it must be from 0 to 255.
        w.Byte(ref Index);
    }
}

public class TeamPlayerSwitchRequest : TeamRequestData
{
    public int PlayerId, TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref TargetPlayerId);
    }
}

public class TeamInviteRequest : TeamRequestData
{
    public int PlayerId, TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref TargetPlayerId);
    }
}

public class TeamKickRequest : TeamRequestData
{
    public int PlayerId, TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref TargetPlayerId);
    }
}

/// <summary>Request by a service, rather than a player, to remove a player from a team.</summary>
public class TeamKickServiceRequest : TeamRequestData
{
    /// <summary>
    /// No acting player is included, so the request names the team itself, unlike TeamKickRequest.
    /// </summary>
    public int TeamId, TargetPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Int32(ref TargetPlayerId);
    }
}

public class TeamAddRobotRequest : TeamRequestData
{
    public int PlayerId, RobotType, Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref RobotType);
        w.Int32(ref Faction);
    }
}

public class TeamStartGameRequest : TeamRequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request to change the mode of a team.</summary>
public class TeamTransferRequest : TeamRequestData
{
    public int PlayerId, GameClassId;
    public bool IsPrivate;
    public int Faction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        // Takes 16 bits without a sign, so it must be from 0 to 65535; TeamCreateRequest sends the
        // same field as Int32.
        w.UInt16(ref GameClassId);
        w.Bool(ref IsPrivate);
        w.SByte(ref Faction);
    }
}

/// <summary>Sent when a team enters a match or returns from it.</summary>
public class TeamSetStatusRequest : TeamRequestData
{
    public int TeamId;
    public TeamStatus Status;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        // The status goes through the byte form, so the values of TeamStatus must stay within 0 to
        // 255.
        w.Byte(ref Status);
    }
}
