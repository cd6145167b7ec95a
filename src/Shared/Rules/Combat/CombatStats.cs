using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>
/// Sizes and ranges of toys, weapons and skills. The server uses them to decide hits and the client to display them, so both always agree.
/// </summary>
public static class CombatStats
{
    public static float GetScale(CharacterEntity toy) => GetScale(toy.PropDict);

    /// <summary>Returns the scale of a toy. In some modes it also depends on the toy's maximum health.</summary>
    public static float GetScale(Props props)
    {
        float maxHp = Formula.GetProp(props, PropType.MaxHp);
        var healthScale = maxHp < 1 ? 0 : Formula.GetFloatProp(props, PropType.HPAdditionScale) * (maxHp - 100) / maxHp;
        return Formula.GetFloatProp(props, PropType.Scale) + healthScale;
    }

    /// <summary>Returns the radius of a toy's body, within which it can be hit.</summary>
    public static float GetBodyRadius(CharacterEntity toy) => toy.CharacterInfo.BodyRange * GetScale(toy);

    /// <summary>Returns the scale of a held weapon. It depends on the weapon's kits and, for most weapons, on the holder's size.</summary>
    public static float GetScale(WeaponEntity weapon, CharacterEntity holder)
    {
        var size = Formula.WEAPON_SCALE(GetProps(holder, weapon), weapon.WeaponInfo.WeaponType);
        return weapon is WeaponAimEntity || weapon.WeaponInfo.ScaleByOwner ? size * GetScale(holder) : size;
    }

    /// <summary>Returns the factor that scales all hit areas and projectiles of a skill.</summary>
    public static float GetScale(SkillInfo skill, Props props) =>
        skill.Scale * Formula.WEAPON_SCALE(props, skill.SkillType) * (skill.ScaleBySource ? GetScale(props) : 1);

    /// <summary>
    /// Returns the speed at which a skill runs. The speed scale of throws only affects the flight, not the throwing motion.
    /// </summary>
    public static float GetSkillSpeed(SkillInfo skill, Props props) => skill.SkillType == SkillType.Throw
        ? Formula.GetFloatProp(props, PropType.SkillSpeedScale)
        : Formula.SKILL_SPEED(props, skill.SkillType);

    /// <summary>
    /// Returns how many seconds a toy keeps running between the button press and the first hit or shot; 0 if it stands still for the skill.
    /// </summary>
    public static float GetMovingWindup(SkillInfo skill, Props props)
    {
        if (StateMutexManager.Instance.GetBehaviour(MyActionType.Move, skill.ActionType) != ActionBehaviour.Paral) return 0;
        var first = float.MaxValue;
        foreach (var step in skill.TriggerList)
            first = MathF.Min(first, step switch
            {
                HitInfo or StInfoSubSkill or StInfoWeaponPartFly => step.StartTime,
                // A bubble only flies off once it has grown.
                StInfoShootBubble bubble => bubble.StartTime + bubble.ScaleTime,
                _ => float.MaxValue,
            });
        return first == float.MaxValue ? 0 : first / MathF.Max(0.1f, GetSkillSpeed(skill, props));
    }

    /// <summary>
    /// Returns the factors by which properties change a projectile's range, speed and size. For flying weapon parts, only the range
    /// changes. For skills without a projectile, all factors are 1.
    /// </summary>
    public static (float Farther, float Faster, float Larger) GetProjectileScales(SkillType kind, Props props) => kind switch
    {
        SkillType.Gun => (Formula.GUN_DISTANCE_SCALE(props), Formula.GUN_FLY_SPEED_SCALE(props), Formula.GUN_BULLET_SIZE_SCALE(props)),
        SkillType.Throw => (Formula.THROW_DIST(props, 1), Formula.THROW_SPEED(props, 1), Formula.THROW_WEAPON_SCALE(props, 1)),
        SkillType.WeaponPart => (Formula.GetFloatProp(props, PropType.WeaponPartRangeScale) * Formula.GUN_DISTANCE_SCALE(props), 1, 1),
        _ => (1, 1, 1),
    };

    /// <summary>Returns how far a skill moves its user if nothing is in the way.</summary>
    public static float GetMoveDistance(StInfoSourceMove move, Props props) =>
        (move.Speed + move.Acceleration * move.Duration / 2) * move.Duration * Formula.GetFloatProp(props, PropType.DistanceScale);

    /// <summary>
    /// Whether a skill stops at walls, so that they protect the toys behind them. Skills that come down on a chosen place pass over walls.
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

    /// <summary>Returns the minimum and maximum distance at which an aimed weapon shoots.</summary>
    public static (float Least, float Most) GetAimRange(WeaponAimEntity weapon, CharacterEntity holder)
    {
        var scale = weapon.Scale * Formula.GUN_DISTANCE_SCALE(GetProps(holder, weapon));
        return (weapon.AimInfo.AimMinRange * scale, weapon.AimInfo.AimMaxRange * scale);
    }

    /// <summary>Returns the minimum and maximum distance at which a skill can be aimed.</summary>
    /// <param name="weapon">Null for the toy's own skills.</param>
    public static (float Least, float Most) GetAimRange(SkillInfo skill, CharacterEntity toy, WeaponEntity? weapon = null)
    {
        if (weapon is WeaponAimEntity bow && bow.AimInfo.AimSkillId == skill.ClassId) return GetAimRange(bow, toy);
        var scale = weapon == null ? GetScale(toy) : weapon.Scale * Formula.GetFloatProp(GetProps(toy, weapon), PropType.JumpDistanceScale);
        return (skill.MinAimDist * scale, skill.MaxAimDist > 0 ? skill.MaxAimDist * scale : float.MaxValue);
    }

    /// <summary>
    /// Returns the skill of the throw button. It throws the held weapon or toy; with empty hands, the toy dives to pick up a weapon.
    /// </summary>
    public static int GetThrowSkillId(CharacterEntity toy, WeaponEntity? weapon)
    {
        if (weapon != null) return weapon.WeaponInfo.ThrowInfo?.SkillId ?? 0;
        return toy.IsRunning(MyActionType.CatchCharacter) ? toy.CharacterInfo.ThrowCharacterSkillId : toy.CharacterInfo.RollPickSkill;
    }

    /// <summary>Returns the toy's properties while it uses a weapon, including those that the weapon's kits add.</summary>
    public static Props GetProps(CharacterEntity toy, WeaponEntity? weapon) =>
        weapon is { KitPropDict.Count: > 0 } ? Formula.MergeKitProp(toy.PropDict, weapon.KitPropDict) : toy.PropDict;
}
