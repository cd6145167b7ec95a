using System.Numerics;

namespace Common;

/// <summary>How a running action ended.</summary>
public class ActionEndInfo : MySerializable
{
    public int Cookie;

    public override void Fields(Serializer w) => w.Int32(ref Cookie);
}

/// <summary>The end of an action that leaves its entity at a given position and rotation.</summary>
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
