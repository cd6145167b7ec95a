using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>The suffixes of property names that start with a <see cref="SkillType"/>, such as GunSpeedScale.</summary>
public enum PropExt { Scale, SpeedScale, DamageScale }

/// <summary>
/// The formulas of matches. Properties are integers. Scales, and fractions of health and ammunition, are in fixed point, where 10000 means
/// 1.0. Properties that aren't set have default values.
/// </summary>
public static partial class Formula
{
    public const int FLOAT_SCALE = 10000;

    /// <summary>The properties that apply to a single type of skill, such as GunSpeedScale.</summary>
    static readonly Dictionary<(SkillType, PropExt), PropType> skillProps = (
        from type in Enum.GetValues<SkillType>()
        from ext in Enum.GetValues<PropExt>()
        where Enum.IsDefined(typeof(PropType), $"{type}{ext}")
        select ((type, ext), Enum.Parse<PropType>($"{type}{ext}"))).ToDictionary();

    public static int Float2Int(float value) => (int)(value * FLOAT_SCALE);
    public static float Int2Float(int value) => value / (float)FLOAT_SCALE;
    public static bool Int2Bool(int value) => value > 0;

    public static int GetProp(Props? props, PropType type) =>
        props != null && props.TryGetValue(type, out var value) ? value : GetDefault(type);

    public static float GetFloatProp(Props? props, PropType type) => Int2Float(GetProp(props, type));

    public static bool GetBoolProp(Props? props, PropType type) => Int2Bool(GetProp(props, type));

    static int GetDefault(PropType type) => type switch
    {
        PropType.MaxHp => 100,
        PropType.TurnTime => 1500,
        PropType.Speed => 20000,
        PropType.CatchCd => 10000,
        PropType.KillAnger => 1500,
        PropType.DieAnger => 1000,
        PropType.AttackAnger => 250000,
        PropType.DamageAnger => 100000,
        PropType.MaxAnger => 10000,
        PropType.MinSpeed => 2000,
        PropType.MaxEnegy => 10000,
        PropType.EnegyRecoverSpd => 1000,
        PropType.RushSpeed => 30000,
        PropType.GunFlySpeedScale or PropType.ThrowSpeedScale => 7500,
        >= PropType.Scale => FLOAT_SCALE,
        _ => 0,
    };

    /// <summary>Returns the scale for a type of skill, or 1 if there is no such property.</summary>
    public static float GetScaleByString(Props? props, SkillType type, PropExt ext) =>
        skillProps.TryGetValue((type, ext), out var prop) ? GetFloatProp(props, prop) : 1;

    /// <summary>Adds one set of properties to another. A property that isn't set yet starts from its default, not from 0.</summary>
    public static void AddProp(Props props, Props add)
    {
        foreach (var (type, value) in add) props[type] = GetProp(props, type) + value;
    }

    /// <summary>Multiplies a property, if it is set.</summary>
    public static void ScaleProp(Props props, PropType type, float scale)
    {
        if (props.TryGetValue(type, out var value)) props[type] = (int)(value * scale);
    }

    /// <summary>Returns the sum of two sets of properties, as a new dictionary.</summary>
    public static Props MergeKitProp(Props? source, Props target)
    {
        Props result = source == null ? [] : new(source);
        AddProp(result, target);
        return result;
    }

    /// <summary>Returns a set of properties plus a fraction of another, as a new dictionary.</summary>
    public static Props CHARGE_SKILL_PROP(Props source, Props add, float chargePercent) =>
        MergeKitProp(source, add.ToDictionary(prop => prop.Key, prop => (int)(prop.Value * chargePercent)));

    public static int SPEED(Props? props) => CalculateSpeed(props, PropType.Speed);
    public static int RUSH_SPEED(Props? props) => CalculateSpeed(props, PropType.RushSpeed);

    static int CalculateSpeed(Props? props, PropType speed) =>
        Math.Max(GetProp(props, PropType.MinSpeed), (int)(GetProp(props, speed) * GetFloatProp(props, PropType.SpeedScale)));

    public static float PICK_RANGE_SCALE(Props? props) => GetFloatProp(props, PropType.PickRangeScale);

    public static float WEAPON_SCALE(Props? props, SkillType type) =>
        GetFloatProp(props, PropType.WeaponScale) * GetScaleByString(props, type, PropExt.Scale);

    public static float THROW_DIST(Props? props, float dist) => GetFloatProp(props, PropType.ThrowDistScale) * dist;
    public static float THROW_SPEED(Props? props, float speed) => GetFloatProp(props, PropType.ThrowSpeedScale) * speed;
    public static float THROW_WEAPON_SCALE(Props? props, float scale) => GetFloatProp(props, PropType.ThrowWeaponSizeScale) * scale;
    public static float CD(Props? props, float cd) => GetFloatProp(props, PropType.CdScale) * cd;

    public static float SKILL_SPEED(Props? props, SkillType type) =>
        type == SkillType.Status ? 1 : GetFloatProp(props, PropType.SkillSpeedScale) * GetSkillSpeedScale(props, type);

    public static float GetSkillSpeedScale(Props? props, SkillType type) => GetScaleByString(props, type, PropExt.SpeedScale);
    public static float GetSkillDamageScale(Props? props, SkillType type) => GetScaleByString(props, type, PropExt.DamageScale);

    /// <summary>Returns the duration of a status. Some types have their own scale.</summary>
    public static float GetTime(Props? props, MyActionType type, float time) => type switch
    {
        MyActionType.Stun => GetFloatProp(props, PropType.BuffStunTimeScale) * time,
        MyActionType.Poison => GetFloatProp(props, PropType.BuffPoisonTimeScale) * time,
        MyActionType.CoveredByBubble => GetFloatProp(props, PropType.BuffBubbleCoverTimeScale) * time,
        MyActionType.FreezeSpeed => GetFloatProp(props, PropType.BuffFreezeSpeedTimeScale) * time,
        MyActionType.Bloodlust => GetFloatProp(props, PropType.BuffBloodlustTimeScale) * time,
        _ => time,
    };

    public static int MAX_BULLET(int maxBullet, Props? props) => (int)(maxBullet * GetFloatProp(props, PropType.GunBulletCountScale));

    /// <summary>
    /// Returns the ammunition left after some shots, as a fraction of a full magazine. A remainder that isn't enough for a shot is lost.
    /// </summary>
    public static int BULLET_COST(int bullet, int current, int maxBullet, Props? props)
    {
        var magazine = MAX_BULLET(maxBullet, props);
        if (magazine < 1) return 0;
        var rest = Math.Max(0, current - (int)(bullet / (float)magazine * FLOAT_SCALE));
        return rest < FLOAT_SCALE / magazine ? 0 : rest;
    }

    public static float GUN_DISTANCE_SCALE(Props? props) => GetFloatProp(props, PropType.GunDistanceScale);
    public static float GUN_FLY_SPEED_SCALE(Props? props) => GetFloatProp(props, PropType.GunFlySpeedScale);
    public static float GUN_BULLET_SIZE_SCALE(Props? props) => GetFloatProp(props, PropType.GunBulletSizeScale);

    /// <summary>Returns the anger that a character gains when it loses a fraction of its health.</summary>
    public static int GetDamageAnger(int damage, Props? props) =>
        Math.Max(0, (int)(GetFloatProp(props, PropType.DamageAnger) * (Int2Float(damage) * GetProp(props, PropType.MaxHp))));

    /// <summary>Returns the anger that an attacker gains when the target loses a fraction of its health.</summary>
    public static int GetAttackAnger(int damage, Props? targetProps, Props? props) =>
        Math.Max(0, (int)(Int2Float(damage) * GetProp(targetProps, PropType.MaxHp) * GetFloatProp(props, PropType.AttackAnger)));

    public static int GetKillAnger(Props? props) => GetProp(props, PropType.KillAnger);
    public static int GetDieAnger(Props? props) => GetProp(props, PropType.DieAnger);
}
