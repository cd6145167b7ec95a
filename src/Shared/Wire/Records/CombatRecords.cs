using System.Numerics;

namespace Common;

/// <summary>A skill hits.</summary>
public class HitMsg : GameMessageData
{
    public int SkillId, SkillClassId, SourceId, TargetId;

    /// <summary>Which trigger of the skill hit.</summary>
    public int HitIndex;

    public Vector3 Pos, Dir;
    public int DamageValue;
    public List<ActionEntity?> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Int32(ref SkillClassId);
        w.Int32(ref SourceId);
        w.Int32(ref TargetId);
        w.Int32(ref HitIndex);
        w.Vec3(ref Pos);
        w.Vec3(ref Dir);
        w.Int32(ref DamageValue);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>An entity is damaged or cured without a skill.</summary>
public class SimpleHitMsg : GameMessageData
{
    public HitType HitType;
    public int TargetId, SourceId, EffectId, DamageValue;
    public bool ForceAdditionDamage;
    public List<ActionEntity?> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref HitType);
        w.Int32(ref TargetId);
        w.Int32(ref SourceId);
        w.Int32(ref EffectId);
        w.Int32(ref DamageValue);
        w.Bool(ref ForceAdditionDamage);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>What a character did for a kill. The last three travel only with the killer.</summary>
public class KillContributeMsg : GameMessageData
{
    public int CharacterId;
    public float Hp;
    public bool IsKiller, Revenge, KillBig;
    public int KillCount;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Float(ref Hp);
        w.Bool(ref IsKiller);
        if (!IsKiller) return;
        w.Bool(ref Revenge);
        w.Bool(ref KillBig);
        w.Int32(ref KillCount);
    }
}

/// <summary>A character lets go of the one it caught.</summary>
public class DropCharacterMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>A character takes its other weapon; the entities and their new actions stand side by side.</summary>
public class SwitchWeaponMsg : GameMessageData
{
    public int CharacterId;
    public List<int> EntityIdList = [];
    public List<ActionEntity?> ActionList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.List(ref EntityIdList, Codecs.Int32);
        w.List(ref ActionList, Codecs.Record);
    }
}

/// <summary>The bullets left in a weapon.</summary>
public class WeaponBulletMsg : GameMessageData
{
    public int WeaponId, Bullet;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref Bullet);
    }
}

/// <summary>The energy left in a weapon.</summary>
public class WeaponEnegyMsg : GameMessageData
{
    public int WeaponId, Enegy;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref Enegy);
    }
}

/// <summary>A shield breaks.</summary>
public class BreakShieldMsg : GameMessageData
{
    public int WeaponId, Quality;

    /// <summary>Seconds until the shield is whole again.</summary>
    public float CD;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref Quality);
        w.Float(ref CD);
    }
}

/// <summary>A flying skill jumps to another place.</summary>
public class TransferBulletMsg : GameMessageData
{
    public int SkillId;
    public Vector3 Pos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
        w.Vec3(ref Pos);
    }
}

/// <summary>A character's skill can be used again.</summary>
public class SkillReadyMsg : GameMessageData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}

/// <summary>A character takes an item.</summary>
public class TouchItemMsg : GameMessageData
{
    public int CharacterId, ItemId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref ItemId);
    }
}

/// <summary>A character's experience.</summary>
public class SetExpMsg : GameMessageData
{
    public int CharacterId, Exp;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref Exp);
    }
}
