using System.Numerics;

namespace Common;

/// <summary>Sent when a skill hits.</summary>
public class HitMsg : GameMessageData
{
    public int SkillId, SkillClassId, SourceId, TargetId;

    /// <summary>Index of the hit in the skill's list of triggers.</summary>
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

/// <summary>Sent when an entity is damaged or healed by something other than a skill.</summary>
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

/// <summary>
/// Tells a player how much their character contributed to knocking out the character <see cref="CharacterId"/>. The last three fields are
/// only sent to the player whose character dealt the final hit.
/// </summary>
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

/// <summary>Sent when a character puts down the character that it carries.</summary>
public class DropCharacterMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}

/// <summary>
/// Sent when a character switches to its spare weapon. The lists contain the entities involved and, at the same index, the actions that
/// they start.
/// </summary>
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

/// <summary>The number of bullets that remain in a weapon.</summary>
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

/// <summary>The energy that remains in a weapon.</summary>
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

/// <summary>Sent when a shield is damaged or breaks. <see cref="Quality"/> is its remaining durability.</summary>
public class BreakShieldMsg : GameMessageData
{
    public int WeaponId, Quality;

    /// <summary>Seconds until a broken shield is restored.</summary>
    public float CD;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref Quality);
        w.Float(ref CD);
    }
}

/// <summary>Sent when a flying skill jumps to another position.</summary>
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

/// <summary>Sent to a player when their character has gained enough anger for its trick.</summary>
public class SkillReadyMsg : GameMessageData
{
    public int EntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
    }
}

/// <summary>Sent when an item takes effect on a character.</summary>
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

/// <summary>The experience that a character has gained in the match.</summary>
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
