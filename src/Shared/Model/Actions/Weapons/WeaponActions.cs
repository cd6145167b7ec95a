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
