/*
 * Carries an item's start pose and the track it follows, under the same ItemMove type as a move to
 * a target.
 */
using System.Numerics;

namespace Common;

/// <summary>The action of an item that follows a recorded track.</summary>
public class ItemTrackActionEntity() : ActionEntity(MyActionType.ItemMove)
{
    public Vector3 StartPos;
    public Quaternion StartRot;
    public int EffectID;
    public float StartScale;
    public string TrackName;
    public float TrackTime;
    public TrackSampleType SampleType;
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Int32(ref EffectID);
        w.Float(ref StartScale);
        w.String(ref TrackName);
        w.Float(ref TrackTime);
        // Passed as a 32-bit integer, so the enum's numeric values are part of the serialised
        // form.
        w.Int32(ref SampleType);
        w.Int32(ref SkillId);
    }
}
