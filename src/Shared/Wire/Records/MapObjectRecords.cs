using System.Numerics;

namespace Common;

/// <summary>Sent when a ball starts to roll.</summary>
public class BallRollMsg : GameMessageData
{
    public int Id;
    public Vector3 Dir;
    public float Length;
    public long StartTime;
    public Vector3 StartPos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Id);
        w.Vec3(ref Dir);
        w.Float(ref Length);
        w.Int64(ref StartTime);
        w.Vec3(ref StartPos);
    }
}

/// <summary>Sent when a patrolling object, such as a train, starts to move along its track or changes speed.</summary>
public class PatrolSkillEntityMoveMsg : GameMessageData
{
    public int EntityId;
    public long StartTime;
    public float StartTrackTime;
    public bool StartForward, Rush;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int64(ref StartTime);
        w.Float(ref StartTrackTime);
        w.Bool(ref StartForward);
        w.Bool(ref Rush);
    }
}

/// <summary>Sent when a patrolling object stops.</summary>
public class PatrolSkillEntityStopMsg : GameMessageData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}

/// <summary>Sent when a patrolling object breaks down.</summary>
public class PatrolSkillEntityDieMsg : GameMessageData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}

/// <summary>Sent when a sweeping robot continues along its path at another speed.</summary>
public class SweepRobotRestartMoveMsg : GameMessageData
{
    public int Id;
    public long StartTime;
    public float StartAnimTime, Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref Id);
        w.Int64(ref StartTime);
        w.Float(ref StartAnimTime);
        w.Float(ref Speed);
    }
}
