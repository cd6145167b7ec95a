using System.Numerics;

namespace Common;

/// <summary>Sent when a wave of monsters begins.</summary>
public class MonsterDefenceBatchMsg : GameMessageData
{
    public int BatchIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BatchIndex);
    }
}

/// <summary>Sent when a wave of monsters is over.</summary>
public class MonsterDefenceBatchEndMsg : GameMessageData
{
    public int BatchIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BatchIndex);
    }
}

/// <summary>Sent when a bomb is planted, defused or explodes. The message id says which of these has happened.</summary>
public class C4Msg : GameMessageData
{
    public int EntityId;
    public C4State State;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Int32(ref State);
    }
}

/// <summary>Sent when the next stage of the shrinking safe zone begins.</summary>
public class VudurStepMsg : GameMessageData
{
    public int Step;
    public long StepTime;
    public Vector3 Center;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Step);
        w.Int64(ref StepTime);
        w.Vec3(ref Center);
    }
}
