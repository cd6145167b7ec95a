namespace Common;

/// <summary>Sent when a robot is ready to play.</summary>
public class RobotRegisterRequest : RobotRequestData
{
    public int PlayerNodeId, PlayerHandle, PlayerId;
    public bool Hide;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerNodeId);
        w.Int32(ref PlayerHandle);
        w.Int32(ref PlayerId);
        w.Bool(ref Hide);
    }
}

/// <summary>
/// Request to send robots into a match, except those on the blacklist. Style and rank are only sent if UseStyleRank is set.
/// </summary>
public class RobotEnterGameRequest : RobotRequestData
{
    public int GameClassId;
    public int GameId = -1;
    public int Amount;
    public bool UseStyleRank;
    public GameStyle Style;
    public int Rank;
    public List<int> Blacklist = [];
    public bool ForceNewGame;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameClassId);
        w.Int32(ref GameId);
        w.Int32(ref Amount);
        w.Bool(ref UseStyleRank);
        if (UseStyleRank)
        {
            w.Byte(ref Style);
            w.Byte(ref Rank);
        }
        w.List(ref Blacklist, Codecs.Int32);
        w.Bool(ref ForceNewGame);
    }
}

/// <summary>Request to send a robot into a team, except those on the blacklist.</summary>
public class RobotEnterTeamRequest : RobotRequestData
{
    public int TeamId, Faction, RobotType;
    public List<int> Blacklist = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TeamId);
        w.Int32(ref Faction);
        w.Int32(ref RobotType);
        w.List(ref Blacklist, Codecs.Int32);
    }
}

/// <summary>A node of the cluster.</summary>
public class ClusterNodeInfo : RequestData
{
    public int Idx;
    public string Ip;
    public int Port, Handle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Idx);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref Handle);
    }
}

/// <summary>Sent by a node that wants the scheduler to call it.</summary>
public class ScheduleRegisterRequest : ScheduleRequestData;

/// <summary>A request or message that one node sends to another.</summary>
public class OneMessage : RequestData
{
    public int Fhandle, Session, Opcode;
    public MySerializable? Data;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Fhandle);
        w.Int32(ref Session);
        w.Int32(ref Opcode);
        w.Record(ref Data);
    }
}
