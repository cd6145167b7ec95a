using System.Numerics;

namespace Common;

public class MoveActionEndInfo : ActionEndInfo
{
    /// <summary>
    /// Whether the player stopped the move and the server accepted the position. If so, the player's own client ignores Pos and Rot,
    /// because it has already stopped.
    /// </summary>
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
