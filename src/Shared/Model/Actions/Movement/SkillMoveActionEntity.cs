/*
 * Carries the parameters of a skill's move through serialisation and takes its duration straight
 * from the stored Time.
 */
using System.Numerics;

namespace Common;

/// <summary>A move caused by a skill.</summary>
public class SkillMoveActionEntity() : CharacterActionEntity(MyActionType.SkillMove)
{
    public bool Local = true, NavMove = true;
    public Vector3 Pos;
    public float Speed, Acceleration, Time;
    public int EffectId;
    public bool LocalDir;
    /// <summary>Not serialised.</summary>
    public bool TargetInNav;

    /// <summary>
    /// Zero and negative times both become -1, so a caller sees a negative number here and never a
    /// duration of 0.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => Time > 0 ? Time : -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Local);
        w.Bool(ref NavMove);
        w.Vec3(ref Pos);
        w.Float(ref Speed);
        w.Float(ref Acceleration);
        w.Float(ref Time);
        w.Int32(ref EffectId);
        w.Bool(ref LocalDir);
    }
}
