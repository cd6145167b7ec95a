using System.Numerics;

namespace Common;

/// <summary>The action of a character that holds a weapon. It also loads the kits that the player has chosen for the weapon.</summary>
public class ArmWeaponActionEntity() : CharacterActionEntity(MyActionType.ArmWeapon)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponArmed);

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.Weapon = WeaponId;
        if (character.Game?.Find<WeaponEntity>(WeaponId) is not { } weapon) return;
        weapon.UnloadKits();
        var player = character.Game.Players.GetValueOrDefault(character.PlayerID);
        if (player?.WeaponKits.GetValueOrDefault(weapon.Info.ClassId) is { } kits) weapon.LoadKits(kits);
        character.SetWeaponProp(weapon.PropDict);
    }

    public override void Release(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.Weapon = -1;
        character.RemoveWeaponProp();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

public class SpareWeaponActionEntity() : CharacterActionEntity(MyActionType.SpareWeapon)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponSpared);
    public override bool ReleasesHeld => true;

    public override void Hold(ActingEntity entity) => ((CharacterEntity)entity).SpareWeapon = WeaponId;
    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).SpareWeapon = -1;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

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

public class WearAccessoryActionEntity() : CharacterActionEntity(MyActionType.WearAccessory)
{
    public int AccessoryId;

    public override LinkedAction? Held => new(AccessoryId, MyActionType.AccessoryWeared);

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.RemoveAccessoryProp(AccessoryId);
        character.AddAccessoryProp(AccessoryId, character.Game?.Find<AccessoryEntity>(AccessoryId)?.AccessoryInfo.PropDict);
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveAccessoryProp(AccessoryId);
    public override void Begin(ActingEntity entity) => ((CharacterEntity)entity).AccessoryList.Add(AccessoryId);
    public override void End(ActingEntity entity) => ((CharacterEntity)entity).AccessoryList.Remove(AccessoryId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref AccessoryId);
    }
}

/// <summary>The action of a character that hides under its weapon, such as a cardboard box.</summary>
public class CoveredActionEntity() : CharacterActionEntity(MyActionType.Covered)
{
    public int WeaponId;

    public override LinkedAction? Held => new(WeaponId, MyActionType.WeaponCover);
    public override bool ReleasesHeld => true;

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        character.SetActionProp(Cookie, new() { [PropType.Speed] = character.CharacterInfo.CoveredSpeed });
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveActionProp(Cookie);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
    }
}

/// <summary>The action of a character that uses a skill. The sender sets its type.</summary>
public class SkillActionEntity : CharacterActionEntity
{
    public int WeaponId, SkillId;
    public Vector3 Pos;
    public Quaternion Rot;
    public List<Vector3> PosList = [];

    /// <summary>Whether the skill belongs to a weapon rather than to the character.</summary>
    public bool IsByWeapon => WeaponId > 0;

    public override void Begin(ActingEntity entity)
    {
        if (GetSkill(entity)?.SkillInfo is not { } info || entity is not CharacterEntity character) return;
        character.DecreaseAnger(info.CostAnger);
        if (info.CostEnegy > 0) character.SetEnegy(character.GetEnegy() - info.CostEnegy);
        // The cooldown of a toy's own skill counts from its start, so the skill can be used at regular intervals.
        if (!IsByWeapon && info.Cd > 0) character.LastSkillTimeDict[info.ClassId] = StartTime;
    }

    /// <summary>
    /// Starts the weapon's cooldown. Interrupting a skill saves no time, because the rest of its duration is added to the cooldown. A skill
    /// that is interrupted during its wind-up causes no cooldown.
    /// </summary>
    public override void End(ActingEntity entity)
    {
        if (GetSkill(entity)?.SkillInfo is not { } info || entity.Game!.Find<WeaponEntity>(WeaponId) is not { } weapon) return;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(StartTime);
        var duration = GetDuration(entity);
        var isInterrupted = duration < 0 || elapsed < duration;
        if (isInterrupted && elapsed <= info.IntonateLength) return;
        weapon.StartCooldown(info.Cd, entity as CharacterEntity, extraSeconds: MathF.Max(0, duration - elapsed));
    }

    public override float GetDuration(ActingEntity entity) => GetSkill(entity) switch
    {
        null => 0,
        { SkillInfo.ActionLength: < 0 } or { Speed: <= 0 } => -1,
        var skill => skill.SkillInfo.ActionLength / skill.Speed,
    };

    public override (float After, MyActionType Type)? GetTypeChange(ActingEntity entity)
    {
        if (ActionType is MyActionType.SkillEnd or MyActionType.MovableSkillEnd) return null;
        if (GetSkill(entity) is not { SkillInfo.MainActionLength: > 0 and var duration }) return null;
        var isMovable = ActionType is MyActionType.MovableSkill or MyActionType.ForceMovableSkill;
        return (duration, isMovable ? MyActionType.MovableSkillEnd : MyActionType.SkillEnd);
    }

    public override bool StopsAnger(ActingEntity entity) => GetSkill(entity)?.SkillInfo.StopAnger == true;

    SkillEntity? GetSkill(ActingEntity entity) => entity.Game?.Find<SkillEntity>(SkillId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Int32(ref SkillId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
        w.List(ref PosList, Codecs.Vec3);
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

public class DieActionEntity() : CharacterActionEntity(MyActionType.Die)
{
    public SourceInfo? SourceInfo;
    public int TriggerID;
    public bool UseDefTrigger, UseDefAnimation;
    public Vector3 HitDir;
    public bool IsExplosiveDie;

    public override void Begin(ActingEntity entity)
    {
        if (entity is not CharacterEntity character) return;
        if (SourceInfo != null && entity.Game?.GetEntity(SourceInfo.Id) is CharacterEntity killer && killer != character)
            killer.AddAnger(Formula.GetKillAnger(killer.PropDict));
        character.AddAnger(Formula.GetDieAnger(character.PropDict));
        entity.Game?.PlayerKillRecorder.CountKnockOut(character.Id, SourceInfo?.Id ?? 0);
    }

    public override void Fields(Serializer w)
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

/// <summary>
/// Restores a character's health to Hp points plus HpPercent, a fraction of its maximum, and scales its experience by ExpPercent.
/// </summary>
public class ReliveActionEntity() : ImmediateActionEntity(MyActionType.Relive)
{
    public int Hp;
    public float HpPercent, ExpPercent;
    public int EffectId;

    /// <summary>Never lowers the health.</summary>
    public override void Begin(ActingEntity entity)
    {
        var maxHp = Formula.GetProp(entity.BattleProps, PropType.MaxHp);
        var fraction = maxHp > 0 ? Hp / (float)maxHp : 0;
        var health = Formula.Float2Int(HpPercent + fraction);
        if (entity.Health >= 0 && entity.Health < health) entity.Health = Math.Min(CharacterEntity.FullHp, health);
        if (entity is CharacterEntity character) character.SetExp((int)(character.Exp * ExpPercent));
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Hp);
        w.Float(ref HpPercent);
        w.Float(ref ExpPercent);
        w.Int32(ref EffectId);
    }
}

/// <summary>The action of a character that carries another one. CatchedActionCookie identifies the carried character's action.</summary>
public class CatchCharacterActionEntity() : TimedActionEntity(MyActionType.CatchCharacter)
{
    public int CatchedCharacterId, CatchedActionCookie, ShieldActionCookie = -1;
    public bool UpdateCatchState;

    public override LinkedAction? Held => new(CatchedCharacterId, MyActionType.Catched, CatchedActionCookie);

    /// <summary>
    /// If the carried character carries another one itself, restarts the time of that action too, and so on up the stack.
    /// </summary>
    public override void Begin(ActingEntity entity)
    {
        HashSet<int> visitedIds = [];
        CatchCharacterActionEntity? catchAction = this;
        while (catchAction is { UpdateCatchState: true })
        {
            if (!visitedIds.Add(catchAction.CatchedCharacterId)) return;
            var carried = entity.Game?.Find<ActingEntity>(catchAction.CatchedCharacterId);
            catchAction = carried?.ActionHandler?.Find<CatchCharacterActionEntity>();
            catchAction?.StartTime = StartTime;
        }
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CatchedCharacterId);
        w.Int32(ref CatchedActionCookie);
        w.Int32(ref ShieldActionCookie);
        w.Bool(ref UpdateCatchState);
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

/// <summary>The action of a character that hangs on a hook. When it ends, the catcher's action ends too.</summary>
public class CatchedByWeaponPartActionEntity() : ActionEntity(MyActionType.Catched)
{
    public SourceInfo? SourceInfo;
    public int CatchWeaponId, CatchCookie;
    public float DropDelay;
    public int EndActionId;
    public float Cd;

    public override void Fields(Serializer w)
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

/// <summary>The action of a character that hangs on a hook and takes damage from it.</summary>
public class CatchedWithDamageByWeaponPartActionEntity : CatchedByWeaponPartActionEntity
{
    public float DamageMinDistance = 2, DamageFactor = 5;
    public int DamageEffectId;
    /// <summary>Not serialised.</summary>
    public float DamageInterval = 0.33f;

    public override void Fields(Serializer w)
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

    public override void Fields(Serializer w)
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

/// <summary>The action of a character that hides in a patch of grass.</summary>
public class GrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int GrassId;

    public override void Hold(ActingEntity entity) => GetGrass(entity)?.Enter((CharacterEntity)entity);
    public override void Release(ActingEntity entity) => GetGrass(entity)?.Leave((CharacterEntity)entity);

    GrassEntity? GetGrass(ActingEntity entity) => entity.Game?.Find<GrassEntity>(GrassId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GrassId);
    }
}

/// <summary>The action of a character that hides in a grass cell of the terrain.</summary>
public class GridTerrainGrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int Grid;

    public override void Hold(ActingEntity entity) => GetGrass(entity)?.Enter((CharacterEntity)entity);
    public override void Release(ActingEntity entity) => GetGrass(entity)?.Leave((CharacterEntity)entity);

    GridTerrainGrassEntity? GetGrass(ActingEntity entity) => entity.Game?.GridTerrain?.GetTerrain(Grid) as GridTerrainGrassEntity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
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
