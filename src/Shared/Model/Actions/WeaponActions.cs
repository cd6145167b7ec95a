using System.Numerics;
using Base;

namespace Common;

public class WeaponArmedActionEntity() : WeaponActionEntity(MyActionType.WeaponArmed)
{
    public int CharacterId;

    public override LinkedAction? Holder => new(CharacterId, MyActionType.ArmWeapon);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

public class WeaponAimActionEntity() : WeaponActionEntity(MyActionType.WeaponAim)
{
    public int CharacterId;

    public override MyActionType? RequiredType => MyActionType.WeaponArmed;
    public override LinkedAction? Holder => new(CharacterId, MyActionType.Aim);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

public class WeaponSparedActionEntity() : WeaponActionEntity(MyActionType.WeaponSpared)
{
    public int CharacterId;

    public override LinkedAction? Holder => new(CharacterId, MyActionType.SpareWeapon);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>The flight of a thrown weapon.</summary>
public class WeaponFlyActionEntity() : WeaponActionEntity(MyActionType.WeaponFly)
{
    public int SourceEntityId;
    public string TrackName = "";
    public Vector3 StartPos;
    public Quaternion StartRot, Rot;
    public float Speed;
    public Vector3 RotSpeed;
    public float Dist;
    public int SkillId;
    public bool Penetrate;
    public float Scale;
    public bool Raycast;
    public int Cost;

    /// <summary>Length of a recorded track, which is scaled to the distance of the throw.</summary>
    public const float TrackLength = 10;

    IAnimation? Track => TrackName == "" ? null : AnimationManager.Instance.GetAnimationData(TrackName);

    /// <summary>Subtracts the durability that the throw costs.</summary>
    public override void End(ActingEntity entity) => ((WeaponEntity)entity).Quality -= Cost;

    /// <summary>Returns the pose after a number of seconds, and whether the flight has ended by then.</summary>
    public (Vector3 Pos, Quaternion Rot, bool HasEnded) StateAt(float seconds)
    {
        var spin = Space.Rotation(RotSpeed * seconds) * StartRot;
        if (Track is not { } track)
        {
            var distance = MathF.Min(Speed * seconds, Dist);
            return (StartPos + Space.Rotate(Rot, Space.Forward) * distance, Rot * spin, distance >= Dist);
        }
        track.Sample(seconds * Speed, out var pos, out var rot, out _);
        return (StartPos + Space.Rotate(Rot, pos) * (Dist / TrackLength), Rot * rot * spin, seconds * Speed >= track.GetTotalTime());
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceEntityId);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Quat(ref StartRot);
        w.Quat(ref Rot);
        w.Float(ref Speed);
        w.Vec3(ref RotSpeed);
        w.Float(ref Dist);
        w.Int32(ref SkillId);
        w.Bool(ref Penetrate);
        w.Float(ref Scale);
        w.Bool(ref Raycast);
        w.Int32(ref Cost);
    }
}

public class WeaponSpawnActionEntity() : WeaponActionEntity(MyActionType.WeaponSpawn);

/// <summary>The action of a weapon that drops out of an entity. It has the same type as a spawn.</summary>
public class WeaponDropActionEntity() : WeaponActionEntity(MyActionType.WeaponSpawn)
{
    public int SourceId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceId);
    }
}

/// <summary>The action of a weapon that covers a character.</summary>
public class WeaponCoverActionEntity() : WeaponActionEntity(MyActionType.WeaponCover)
{
    public int CharacterId, Quality;

    public override MyActionType? RequiredType => MyActionType.WeaponArmed;
    public override LinkedAction? Holder => new(CharacterId, MyActionType.Covered);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref Quality);
    }
}

/// <summary>A countdown until a weapon explodes, which casts a skill.</summary>
public class WeaponTimeBoomActionEntity() : StatusActionEntity(MyActionType.Status)
{
    public int BoomSkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref BoomSkillId);
    }
}

/// <summary>The status of a character that holds a special weapon for a while.</summary>
public class SpecialWeaponActionEntity() : StatusActionEntity(MyActionType.SpecialWeapon)
{
    public int WeaponClassId, WeaponId;
    public bool IsWeaponExtern;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponClassId);
        w.Int32(ref WeaponId);
        w.Bool(ref IsWeaponExtern);
    }
}

/// <summary>The action of a character that charges its weapon. The properties change in proportion to the charge.</summary>
public class WeaponChargeActionEntity() : CharacterActionEntity(MyActionType.WeaponCharge)
{
    public int PropCookie;
    public float Interval, Percent, Time;
    public List<PropType> PropKeys = [];
    public List<int> PropValues = [];
    public Dictionary<PropType, int> SkillPropDict = [];

    /// <summary>Property changes at full charge.</summary>
    public Dictionary<PropType, int> Props => Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PropCookie);
        w.Float(ref Interval);
        w.Float(ref Percent);
        w.Float(ref Time);
        w.Pairs(ref PropKeys, ref PropValues, Codecs.Int16, Codecs.Int32);
        w.Dict(ref SkillPropDict, Codecs.Int32, Codecs.Int32);
    }
}

/// <summary>The outward flight of a weapon part, which returns afterwards.</summary>
public class WeaponPartFlyActionEntity() : WeaponActionEntity(MyActionType.WeaponPartFly)
{
    public override MyActionType? RequiredType => MyActionType.WeaponArmed;

    public string TrackName = "", BackTrackName = "";
    public int FlyEffectId, BackEffectId, BackSourceTriggerId;
    public Vector3 StartPos;
    public float Speed, MaxLength;
    public Quaternion Rot;
    public float BackSpeed;
    public bool PullOwner;
    public int TargetId, StayEffectId;
    /// <summary>Not serialised.</summary>
    public string PullTrackName = "";
    /// <summary>Not serialised.</summary>
    public float PullSpeed, BackDelay;
    /// <summary>Not serialised.</summary>
    public int LinkedActionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.String(ref BackTrackName);
        w.Int32(ref FlyEffectId);
        w.Int32(ref BackEffectId);
        w.Int32(ref BackSourceTriggerId);
        w.Vec3(ref StartPos);
        w.Float(ref Speed);
        w.Float(ref MaxLength);
        w.Quat(ref Rot);
        w.Float(ref BackSpeed);
        w.Bool(ref PullOwner);
        w.Int32(ref TargetId);
        w.Int32(ref StayEffectId);
    }
}

/// <summary>The flight of a weapon part that follows an entity.</summary>
public class WeaponPartFlyTraceActionEntity : WeaponPartFlyActionEntity
{
    public int TraceId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref TraceId);
    }
}

/// <summary>The return flight of a weapon part.</summary>
public class WeaponPartBackActionEntity() : WeaponActionEntity(MyActionType.WeaponPartBack)
{
    public string TrackName = "";
    public Vector3 StartPos, TargetPos;
    public float Speed;
    public int EffectId, SourceTriggerId;
    public float StartDelay;

    public override MyActionType? RequiredType => MyActionType.WeaponArmed;
    public override float GetDuration(ActingEntity entity) => Speed <= 0 ? 0 : StartDelay + Vector3.Distance(StartPos, TargetPos) / Speed;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Vec3(ref StartPos);
        w.Vec3(ref TargetPos);
        w.Float(ref Speed);
        w.Int32(ref EffectId);
        w.Int32(ref SourceTriggerId);
        w.Float(ref StartDelay);
    }
}

/// <summary>The action of a weapon whose part is stuck somewhere and returns later.</summary>
public class WeaponPartFixedActionEntity() : WeaponActionEntity(MyActionType.WeaponPartFixed)
{
    public string TrackName = "";
    public float BackSpeed;
    public Vector3 FixedPos;
    public Quaternion FixedRot;
    public int BackEffectId;
    /// <summary>Not serialised.</summary>
    public int BackSourceTriggerId;
    /// <summary>Not serialised.</summary>
    public float BackDelay;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref TrackName);
        w.Float(ref BackSpeed);
        w.Vec3(ref FixedPos);
        w.Quat(ref FixedRot);
        w.Int32(ref BackEffectId);
    }
}

/// <summary>The action of a weapon whose part stays with a character and heals it.</summary>
public class WeaponPartStayActionEntity() : WeaponActionEntity(MyActionType.WeaponPartStay)
{
    public override MyActionType? RequiredType => MyActionType.WeaponArmed;

    public int CureCharacterId, CureEffectId;
    /// <summary>Not serialised.</summary>
    public Vector3 StartPos;
    /// <summary>Not serialised.</summary>
    public float BackSpeed;
    /// <summary>Not serialised.</summary>
    public int BackEffectId, BackSourceTriggerId, LinkedActionId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CureCharacterId);
        w.Int32(ref CureEffectId);
    }
}
