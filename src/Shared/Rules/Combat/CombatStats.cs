using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>
/// How large toys and weapons are, and how far they reach. The server hits by it and the client shows it, so neither can be wrong alone.
/// </summary>
public static class CombatStats
{
    public static float GetScale(CharacterEntity toy) => GetScale(toy.PropDict);

    /// <summary>Growth shows, and in some modes so does health.</summary>
    public static float GetScale(Props props)
    {
        float most = Formula.GetProp(props, PropType.MaxHp);
        var byHealth = most < 1 ? 0 : Formula.GetFloatProp(props, PropType.HPAdditionScale) * (most - 100) / most;
        return Formula.GetFloatProp(props, PropType.Scale) + byHealth;
    }

    /// <summary>From his middle to his side. Whoever touches that touches him.</summary>
    public static float GetBodyRadius(CharacterEntity toy) => toy.CharacterInfo.BodyRange * GetScale(toy);

    /// <summary>A weapon in a hand: its kits count, and for most the size of the hand.</summary>
    public static float GetScale(WeaponEntity weapon, CharacterEntity holder)
    {
        var size = Formula.WEAPON_SCALE(GetProps(holder, weapon), weapon.WeaponInfo.WeaponType);
        return weapon is WeaponAimEntity || weapon.WeaponInfo.ScaleByOwner ? size * GetScale(holder) : size;
    }

    /// <summary>All shapes of a skill, and what flies, are larger by it.</summary>
    public static float GetScale(SkillInfo skill, Props props) =>
        skill.Scale * Formula.WEAPON_SCALE(props, skill.SkillType) * (skill.ScaleBySource ? GetScale(props) : 1);

    /// <summary>How fast a skill is carried out. The scale of a throw hurries its flight, not the arm.</summary>
    public static float GetSkillSpeed(SkillInfo skill, Props props) => skill.SkillType == SkillType.Throw
        ? Formula.GetFloatProp(props, PropType.SkillSpeedScale)
        : Formula.SKILL_SPEED(props, skill.SkillType);

    /// <summary>For how many seconds a toy runs on between the press and the first blow or shot; 0 when it stands still for it.</summary>
    public static float GetMovingWindup(SkillInfo skill, Props props)
    {
        if (StateMutexManager.Instance.GetBehaviour(MyActionType.Move, skill.ActionType) != ActionBehaviour.Paral) return 0;
        var first = float.MaxValue;
        foreach (var step in skill.TriggerList)
            first = MathF.Min(first, step switch
            {
                HitInfo or StInfoSubSkill or StInfoWeaponPartFly => step.StartTime,
                // A bubble grows before it flies off.
                StInfoShootBubble bubble => bubble.StartTime + bubble.ScaleTime,
                _ => float.MaxValue,
            });
        return first == float.MaxValue ? 0 : first / MathF.Max(0.1f, GetSkillSpeed(skill, props));
    }

    /// <summary>
    /// How much farther and faster something flies than its file says, and how much larger it is. What is neither shot nor thrown flies as
    /// it says.
    /// </summary>
    public static (float Farther, float Faster, float Larger) GetProjectileScales(SkillType kind, Props props) => kind switch
    {
        SkillType.Gun => (Formula.GUN_DISTANCE_SCALE(props), Formula.GUN_FLY_SPEED_SCALE(props), Formula.GUN_BULLET_SIZE_SCALE(props)),
        SkillType.Throw => (Formula.THROW_DIST(props, 1), Formula.THROW_SPEED(props, 1), Formula.THROW_WEAPON_SCALE(props, 1)),
        SkillType.WeaponPart => (Formula.GetFloatProp(props, PropType.WeaponPartRangeScale) * Formula.GUN_DISTANCE_SCALE(props), 1, 1),
        _ => (1, 1, 1),
    };

    /// <summary>How far a skill moves whoever uses it, if nothing stands in his way.</summary>
    public static float GetMoveDistance(StInfoSourceMove move, Props props) =>
        (move.Speed + move.Acceleration * move.Duration / 2) * move.Duration * Formula.GetFloatProp(props, PropType.DistanceScale);

    /// <summary>
    /// Whether a skill ends at a wall, which so protects who stands behind it. What comes down at a place got there over all walls.
    /// </summary>
    public static bool StopsAtWalls(SkillInfo skill) => skill.TriggerList.Exists(StopsAtWalls);

    static bool StopsAtWalls(SkillTriggerInfo? step) => step switch
    {
        StInfoShootBubble or StInfoSourceMove => true,
        StInfoWeaponPartFly part => part.RaycastWall,
        StInfoSubSkill sub => SkillInfo.Find(sub.SkillId) is { } skill && StopsAtWalls(skill),
        HitInfoTargetPos => false,
        HitInfoTrack { Raycast: true } => true,
        HitInfoPhy hit => !hit.CanCrossWall,
        _ => false,
    };

    /// <summary>Between which distances a weapon that is aimed far shoots.</summary>
    public static (float Least, float Most) GetAimRange(WeaponAimEntity weapon, CharacterEntity holder)
    {
        var scale = weapon.Scale * Formula.GUN_DISTANCE_SCALE(GetProps(holder, weapon));
        return (weapon.AimInfo.AimMinRange * scale, weapon.AimInfo.AimMaxRange * scale);
    }

    /// <summary>Between which distances a skill is aimed at a place.</summary>
    /// <param name="weapon">None for the toy's own skills.</param>
    public static (float Least, float Most) GetAimRange(SkillInfo skill, CharacterEntity toy, WeaponEntity? weapon = null)
    {
        if (weapon is WeaponAimEntity bow && bow.AimInfo.AimSkillId == skill.ClassId) return GetAimRange(bow, toy);
        var scale = weapon == null ? GetScale(toy) : weapon.Scale * Formula.GetFloatProp(GetProps(toy, weapon), PropType.JumpDistanceScale);
        return (skill.MinAimDist * scale, skill.MaxAimDist > 0 ? skill.MaxAimDist * scale : float.MaxValue);
    }

    /// <summary>What the throw button does: it throws the weapon or the toy that is held, and empty hands dive for a weapon.</summary>
    public static int GetThrowSkillId(CharacterEntity toy, WeaponEntity? weapon)
    {
        if (weapon != null) return weapon.WeaponInfo.ThrowInfo?.SkillId ?? 0;
        return toy.IsRunning(MyActionType.CatchCharacter) ? toy.CharacterInfo.ThrowCharacterSkillId : toy.CharacterInfo.RollPickSkill;
    }

    /// <summary>The properties that count when a weapon is used, or without one.</summary>
    public static Props GetProps(CharacterEntity toy, WeaponEntity? weapon) =>
        weapon is { KitPropDict.Count: > 0 } ? Formula.MergeKitProp(toy.PropDict, weapon.KitPropDict) : toy.PropDict;
}
