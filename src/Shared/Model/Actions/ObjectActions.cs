/*
 * Defines the actions of worn accessories, bubbles, matter regions, moving items and entities in a
 * bag. Each class passes its type to the base constructor, and its Fields method handles the base
 * data first and then its own fields in a fixed order. Accessories and bubbles also name the
 * character's matching action through Holder or Held. Wearing and bagging change other objects in
 * Begin and undo that in End, so the two calls must come as a pair with the ids unchanged between
 * them.
 */
using System.Numerics;
using Base;

namespace Common;

/// <summary>The action of an accessory that a character wears. WearCookie identifies the character's action.</summary>
public class AccessoryWearedActionEntity() : AccessoryActionEntity(MyActionType.AccessoryWeared)
{
    public int CharacterId, WearCookie;

    /// <summary>
    /// Points from the accessory to the character's WearAccessory action, so CharacterId and
    /// WearCookie must both match that action.
    /// </summary>
    public override LinkedAction? Holder => new(CharacterId, MyActionType.WearAccessory, WearCookie);

    /// <summary>
    /// The cast throws if the action runs on anything but an AccessoryEntity.
    /// </summary>
    public override void Begin(ActingEntity entity) => ((AccessoryEntity)entity).OwnerId = CharacterId;
    /// <summary>
    /// Ownership is reset to 0 whatever its value was, not restored to an earlier owner.
    /// </summary>
    public override void End(ActingEntity entity) => ((AccessoryEntity)entity).OwnerId = 0;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref WearCookie);
    }
}

/// <summary>The action of a bubble that encloses a character. CoverCharacterActionCookie identifies the character's action.</summary>
public class BubbleCoverActionEntity() : ActionEntity(MyActionType.BubbleCover)
{
    public int CharacterId, BubbleId, CoverCharacterActionCookie;

    /// <summary>
    /// The link runs the other way from an accessory's: here the bubble is the holder and the
    /// character's CoveredByBubble action is what it holds.
    /// </summary>
    public override LinkedAction? Held => new(CharacterId, MyActionType.CoveredByBubble, CoverCharacterActionCookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref BubbleId);
        w.Int32(ref CoverCharacterActionCookie);
    }
}

/// <summary>
/// A bubble's flight along the forward direction of Rot, with its position computed from the
/// elapsed time alone, so no state has to be updated between calls.
/// </summary>
public class BubbleFlyActionEntity() : ActionEntity(MyActionType.BubbleFly)
{
    public Vector3 StartPos;
    public Quaternion Rot;
    public float Speed, Acceleration, AccelerateTime, Dist, Duration;

    /// <summary>
    /// Duration is stored, not derived from Dist. If it outlasts the flight, PositionAt keeps
    /// returning the end point.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => Duration;

    /// <summary>Returns the position after a number of seconds. The bubble accelerates at first.</summary>
    public Vector3 PositionAt(float seconds)
    {
        // Only the part of the time up to AccelerateTime counts as accelerated.
        var accelTime = MathF.Min(seconds, AccelerateTime);
        // Adds the accelerated distance to the distance at the final speed. With Speed 2,
        // Acceleration 4, AccelerateTime 1 and 3 seconds, that is 2 + 2 + 2 * 6 = 16.
        var distance = Speed * accelTime + Acceleration * accelTime * accelTime / 2
            + (seconds - accelTime) * (Speed + Acceleration * accelTime);
        // Dist caps the result, so the 16 above becomes 10 if Dist is 10.
        return StartPos + Space.Rotate(Rot, Space.Forward) * MathF.Min(distance, Dist);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref Rot);
        w.Float(ref Speed);
        w.Float(ref Acceleration);
        w.Float(ref AccelerateTime);
        w.Float(ref Dist);
        w.Float(ref Duration);
    }
}

/// <summary>The action of a bubble that stays in place.</summary>
public class BubbleNormalActionEntity() : ActionEntity(MyActionType.BubbleNormal)
{
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}

/// <summary>The action of a bubble that grows.</summary>
public class BubbleScaleActionEntity() : ActionEntity(MyActionType.BubbleScale)
{
    public int SourceId;
    public Vector3 Offset;
    public float StartScale, FromScale, ToScale, Time;

    /// <summary>
    /// A negative Time counts as 0, so the duration is never below zero.
    /// </summary>
    public override float GetDuration(ActingEntity entity) => MathF.Max(0, Time);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceId);
        w.Vec3(ref Offset);
        w.Float(ref StartScale);
        w.Float(ref FromScale);
        w.Float(ref ToScale);
        w.Float(ref Time);
    }
}

/// <summary>
/// Adds only a skill id to the base action data.
/// </summary>
public class MatterRegionSkillActionEntity() : ActionEntity(MyActionType.MatterRegionSkill)
{
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}

/// <summary>The action of an item that moves to a position or to another entity.</summary>
public class ItemMoveActionEntity() : ActionEntity(MyActionType.ItemMove)
{
    public Vector3 StartPos;
    public Quaternion StartRot;
    public Vector3 TargetPos;
    public int TargetObj;
    public float Speed;
    public int EffectID;
    public float StartScale;
    public string TrackName;
    /// <summary>
    /// This limit of 10 applies unless the creator or the serializer sets another value.
    /// </summary>
    public float MaxMoveTime = 10;
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Vec3(ref TargetPos);
        w.Int32(ref TargetObj);
        w.Float(ref Speed);
        w.Int32(ref EffectID);
        w.Float(ref StartScale);
        w.String(ref TrackName);
        w.Float(ref MaxMoveTime);
        w.Int32(ref SkillId);
    }
}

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
        // The enum is serialised as a 32-bit integer, so renumbering its members changes what
        // stored values mean.
        w.Int32(ref SampleType);
        w.Int32(ref SkillId);
    }
}

/// <summary>The action of an entity that is in a character's bag.</summary>
public class InBagActionEntity() : ActionEntity(MyActionType.EntityInBag)
{
    public int CharacterId, BagIndex;

    /// <summary>
    /// Does nothing if the owner can't be found.
    /// </summary>
    public override void Begin(ActingEntity entity) => GetOwner(entity)?.AddToBag(entity, BagIndex);
    /// <summary>
    /// Uses the same BagIndex as Begin, and passes the entity's id as well so that the call names
    /// both the slot and its content.
    /// </summary>
    public override void End(ActingEntity entity) => GetOwner(entity)?.RemoveInBag(BagIndex, entity.Id);

    /// <summary>
    /// The owner is looked up again at each call, and the result is null if the entity has no Game.
    /// </summary>
    CharacterEntity? GetOwner(ActingEntity entity) => entity.Game?.Find<CharacterEntity>(CharacterId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        // BagIndex is an int in memory but is serialised as a byte, so it has to stay between 0
        // and 255.
        w.Byte(ref BagIndex);
    }
}
