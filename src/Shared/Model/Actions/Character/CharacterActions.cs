using System.Numerics;

namespace Common;

public class AimActionEntity() : CharacterActionEntity(MyActionType.Aim)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponAim);
    public override bool ReleasesHeld => true;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

/// <summary>A skill that keeps running for a while.</summary>
public class PersistenceSkillActionEntity() : CharacterTimedActionEntity(MyActionType.Status)
{
    public int SkillId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}

/// <summary>The action of a character that lies on the ground as if knocked out. It gets up when the action ends.</summary>
public class FakeDieActionEntity() : CharacterActionEntity(MyActionType.FakeDie)
{
    public int RebornHP;

    public override void End(ActingEntity entity) => entity.Health = RebornHP;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RebornHP);
    }
}

/// <summary>The action of a character that another character carries.</summary>
public class CatchedActionEntity() : CharacterActionEntity(MyActionType.Catched)
{
    public int CatchCharacterId, CatchCookie;

    public override LinkedAction? Holder => new(CatchCharacterId, MyActionType.CatchCharacter, CatchCookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CatchCharacterId);
        w.Int32(ref CatchCookie);
    }
}

public class CatchWeaponActionEntity() : TimedActionEntity(MyActionType.CatchWeapon);

public class ThrowCharacterActionEntity() : TimedActionEntity(MyActionType.Throw)
{
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Quat(ref Rot);
    }
}

/// <summary>The action of a character that sits in the plane at the start of a match.</summary>
public class RidePlaneActionEntity() : ActionEntity(MyActionType.AppearAnimation)
{
    public int PlaneId, EffectId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlaneId);
        w.Int32(ref EffectId);
    }
}

/// <summary>A temporary change of a character's level, which makes the character larger or smaller.</summary>
public class ScaleActionEntity() : CharacterTimedActionEntity(MyActionType.Scale)
{
    public int ScaleLevel;

    public override void Begin(ActingEntity entity) => ((CharacterEntity)entity).AddAdditionLevel(ScaleLevel);
    public override void End(ActingEntity entity) => ((CharacterEntity)entity).AddAdditionLevel(-ScaleLevel);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ScaleLevel);
    }
}

/// <summary>The action of a character or weapon that is out of play and not drawn.</summary>
public class DisableActionEntity() : ActionEntity(MyActionType.Disable);

/// <summary>An action that only carries a list of action ids.</summary>
public class ActionListInActionEntity : ActionEntity
{
    public List<int> ActionList = [];
    /// <summary>Not serialised.</summary>
    public int SourceId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref ActionList, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}
