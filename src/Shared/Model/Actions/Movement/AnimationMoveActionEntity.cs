/*
 * Describes a move along a named track purely as data, since the class overrides nothing but
 * Fields.
 */
using System.Numerics;

namespace Common;

/// <summary>A move along a recorded track to a given position.</summary>
public class AnimationMoveActionEntity() : ActionEntity(MyActionType.SkillMove)
{
    public string AnimationTrackName;
    /// <summary>
    /// These start as true, so a sender has to set only the ones it wants off.
    /// </summary>
    public bool UseStandardStartPos = true, UseStandardEndPos = true, NavMove = true;
    public Vector3 Pos;
    public float Speed;
    public int EffectId;
    /// <summary>Not serialised.</summary>
    public bool UseRot;

    public override void Fields(Serializer w)
    {
        // The order of these calls is the serialised layout, so reordering them breaks data
        // written with the old order.
        base.Fields(w);
        w.String(ref AnimationTrackName);
        w.Bool(ref UseStandardStartPos);
        w.Bool(ref UseStandardEndPos);
        w.Bool(ref NavMove);
        w.Vec3(ref Pos);
        w.Float(ref Speed);
        w.Int32(ref EffectId);
    }
}
