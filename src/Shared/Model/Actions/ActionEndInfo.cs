using System.Numerics;

namespace Common;

/// <summary>How a running action ended.</summary>
public class ActionEndInfo : MySerializable
{
    public int Cookie;

    public override void Fields(Serializer w) => w.Int32(ref Cookie);
}

/// <summary>Leaves the object somewhere.</summary>
public class PosActionEndInfo : ActionEndInfo
{
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

public class MoveActionEndInfo : ActionEndInfo
{
    /// <summary>The player has stopped by himself: his own client has shown that already and passes over the rest.</summary>
    public bool UserStop;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref UserStop);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}
