using System.Numerics;

namespace Common;

/// <summary>A move in a straight line. The integer speeds and times are fixed-point values of the character's properties.</summary>
public class MoveActionEntity() : CharacterActionEntity(MyActionType.Move)
{
    /// <summary>Whether the player caused this move, so that their own client has already carried it out.</summary>
    public bool UserMove;
    public bool Rush;
    public Vector3 StartPos, Dir;
    public int Speed, TurnTime, Acc;
    public float StartSpd;
    public int Dec;
    public float NSpd;
    public Vector3 NDir;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref UserMove);
        w.Bool(ref Rush);
        w.Vec3(ref StartPos);
        w.Vec3(ref Dir);
        w.Int32(ref Speed);
        w.Int32(ref TurnTime);
        w.Int32(ref Acc);
        w.Float(ref StartSpd);
        w.Int32(ref Dec);
        w.Float(ref NSpd);
        w.Vec3(ref NDir);
    }
}
