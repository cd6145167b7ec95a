using System.Numerics;

namespace Common;

/// <summary>A slide that slows to a stop.</summary>
public class SlideActionEntity() : CharacterActionEntity(MyActionType.Slide)
{
    /// <summary>Whether the player caused this slide, so that their own client has already carried it out.</summary>
    public bool UserMove;
    public Vector3 StartPos;
    public int Dec;
    public float NSpd;
    public Vector3 NDir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref UserMove);
        w.Vec3(ref StartPos);
        w.Int32(ref Dec);
        w.Float(ref NSpd);
        w.Vec3(ref NDir);
    }
}
