using System.Numerics;

namespace Common;

/// <summary>A wave of monsters begins.</summary>
public class MonsterDefenceBatchMsg : GameMessageData
{
    public int BatchIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BatchIndex);
    }
}

/// <summary>A wave of monsters ends.</summary>
public class MonsterDefenceBatchEndMsg : GameMessageData
{
    public int BatchIndex;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BatchIndex);
    }
}

/// <summary>A bomb is planted, disposed of or explodes; the message's number says which.</summary>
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

/// <summary>The safe zone takes its next step.</summary>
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
