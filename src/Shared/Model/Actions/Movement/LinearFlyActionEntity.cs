/*
 * Carries the data of a straight flight, with a duration worked out from distance and speed.
 */
using System.Numerics;

namespace Common;

/// <summary>A flight in a straight line, caused by a skill.</summary>
public class LinearFlyActionEntity() : CharacterActionEntity(MyActionType.KnockFly)
{
    public float Speed, RotSpeed, Length;
    public Vector3 Pos;
    public Quaternion Rot;
    public int SkillId;
    /// <summary>Not serialised.</summary>
    public bool HitOnEnd;

    /// <summary>
    /// A Speed of zero or less gives 0 and avoids the division; Length 6 at Speed 12 gives 0.5.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : Length / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Float(ref Speed);
        w.Float(ref RotSpeed);
        w.Float(ref Length);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Int32(ref SkillId);
    }
}
