using System.Numerics;

namespace Common;

public class ArmWeaponActionEntity() : CharacterActionEntity(MyActionType.ArmWeapon)
{
    public int WeaponId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

public class SpareWeaponActionEntity() : CharacterActionEntity(MyActionType.SpareWeapon)
{
    public int WeaponId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

public class AimActionEntity() : CharacterActionEntity(MyActionType.Aim)
{
    public int WeaponId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

public class WearAccessoryActionEntity() : CharacterActionEntity(MyActionType.WearAccessory)
{
    public int AccessoryId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref AccessoryId);
    }
}

/// <summary>The character is under a weapon that was put over him.</summary>
public class CoveredActionEntity() : CharacterActionEntity(MyActionType.Covered)
{
    public int WeaponId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

/// <summary>A character uses a skill. The sender chooses the type.</summary>
public class SkillActionEntity : CharacterActionEntity
{
    public int WeaponId, SkillId;
    public Vector3 Pos;
    public Quaternion Rot;
    public List<Vector3> PosList = [];

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref SkillId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.List(ref PosList, As.Vec3);
    }
}

/// <summary>A skill that lasts.</summary>
public class PersistenceSkillActionEntity() : CharacterTimedActionEntity(MyActionType.Status)
{
    public int SkillId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref SkillId);
    }
}

public class DieActionEntity() : CharacterActionEntity(MyActionType.Die)
{
    public SourceInfo? SourceInfo;
    public int TriggerID;
    public bool UseDefTrigger, UseDefAnimation;
    public Vector3 HitDir;
    public bool IsExplosiveDie;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref TriggerID);
        w.Bool(ref UseDefTrigger);
        w.Bool(ref UseDefAnimation);
        w.Vec3(ref HitDir);
        w.Bool(ref IsExplosiveDie);
    }
}

/// <summary>The character lies as if dead and will come back.</summary>
public class FakeDieActionEntity() : CharacterActionEntity(MyActionType.FakeDie)
{
    public int RebornHP;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref RebornHP);
    }
}

/// <summary>The character comes back to life, with health as a number or as a share of the most that he can have.</summary>
public class ReliveActionEntity() : ImmediateActionEntity(MyActionType.Relive)
{
    public int Hp;
    public float HpPercent, ExpPercent;
    public int EffectId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Hp);
        w.Float(ref HpPercent);
        w.Float(ref ExpPercent);
        w.Int32(ref EffectId);
    }
}

/// <summary>The character holds another one, whose own action has a cookie of its own.</summary>
public class CatchCharacterActionEntity() : TimedActionEntity(MyActionType.CatchCharacter)
{
    public int CatchedCharacterId, CatchedActionCookie, ShieldActionCookie = -1;
    public bool UpdateCatchState;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref CatchedCharacterId);
        w.Int32(ref CatchedActionCookie);
        w.Int32(ref ShieldActionCookie);
        w.Bool(ref UpdateCatchState);
    }
}

/// <summary>The character is held by another one.</summary>
public class CatchedActionEntity() : CharacterActionEntity(MyActionType.Catched)
{
    public int CatchCharacterId, CatchCookie;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref CatchCharacterId);
        w.Int32(ref CatchCookie);
    }
}

/// <summary>The character hangs on a hook. The end of this action ends the one that holds him.</summary>
public class CatchedByWeaponPartActionEntity() : ActionEntity(MyActionType.Catched)
{
    public SourceInfo? SourceInfo;
    public int CatchWeaponId, CatchCookie;
    public float DropDelay;
    public int EndActionId;
    public float Cd;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Source(ref SourceInfo);
        w.Int32(ref CatchWeaponId);
        w.Int32(ref CatchCookie);
        w.Float(ref DropDelay);
        w.Int32(ref EndActionId);
        w.Float(ref Cd);
    }
}

/// <summary>The character hangs on a hook that hurts.</summary>
public class CatchedWithDamageByWeaponPartActionEntity : CatchedByWeaponPartActionEntity
{
    public float DamageMinDistance = 2, DamageFactor = 5;
    public int DamageEffectId;
    /// <summary>Doesn't travel.</summary>
    public float DamageInterval = 0.33f;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Float(ref DamageMinDistance);
        w.Float(ref DamageFactor);
        w.UInt16(ref DamageEffectId);
    }
}

public class CatchWeaponActionEntity() : TimedActionEntity(MyActionType.CatchWeapon);

public class ThrowWeaponActionEntity() : TimedActionEntity(MyActionType.Throw)
{
    public Vector3 Pos;
    public Quaternion Rot;
    public float Length, Speed = -1;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.Float(ref Length);
        w.Float(ref Speed);
    }
}

public class ThrowCharacterActionEntity() : TimedActionEntity(MyActionType.Throw)
{
    public Quaternion Rot;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Quat(ref Rot);
    }
}

/// <summary>The character sits in the plane at the start of a match.</summary>
public class RidePlaneActionEntity() : ActionEntity(MyActionType.AppearAnimation)
{
    public int PlaneId, EffectId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref PlaneId);
        w.Int32(ref EffectId);
    }
}

/// <summary>The character is grown or shrunk.</summary>
public class ScaleActionEntity() : CharacterTimedActionEntity(MyActionType.Scale)
{
    public int ScaleLevel;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref ScaleLevel);
    }
}

/// <summary>The character hides in a patch of grass.</summary>
public class GrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int GrassId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref GrassId);
    }
}

/// <summary>The character hides in a grass cell of the terrain.</summary>
public class GridTerrainGrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int Grid;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
    }
}

/// <summary>The character or weapon is out of play and not drawn.</summary>
public class DisableActionEntity() : ActionEntity(MyActionType.Disable);

/// <summary>Carries ids of actions.</summary>
public class ActionListInActionEntity : ActionEntity
{
    public List<int> ActionList = [];
    /// <summary>Doesn't travel.</summary>
    public int SourceId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.List(ref ActionList, As.Int32, With.ByteCount);
    }
}
