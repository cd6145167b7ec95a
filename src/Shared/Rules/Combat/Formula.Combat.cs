using Props = System.Collections.Generic.Dictionary<Common.PropType, int>;

namespace Common;

/// <summary>Damage, healing and dropped items. Damage and healing are fractions of the target's health.</summary>
public static partial class Formula
{
    /// <summary>The items that give experience or health, with the amount that each gives, largest first.</summary>
    static readonly (int Id, int Value)[] expItems = [(ClassIds.Cookie, 5), (ClassIds.Crumb, 1)],
        hpItems = [(ClassIds.Heart, 100), (ClassIds.Plaster, 20)];

    /// <summary>Returns the strength of an attack after the target's defence; negative if the defence is stronger.</summary>
    public static int ATTACK(int attack, Props? source, Props? target, SkillType type)
    {
        if (attack > 0) attack += GetProp(source, PropType.Attack);
        var raw = attack * GetFloatProp(source, PropType.AttackScale) * GetSkillDamageScale(source, type);
        return (int)((raw - GetProp(target, PropType.Defence)) * ProtectPercent(GetProp(target, PropType.Protection)));
    }

    /// <summary>Returns the fraction of an attack that gets through a protection value.</summary>
    public static float ProtectPercent(int protect) => (float)Math.Pow(0.3677, Int2Float(protect));

    public static int DAMAGE(int attack, Props? target) =>
        Math.Max(0, (int)(attack / (float)GetProp(target, PropType.MaxHp) * FLOAT_SCALE));

    public static int CURE(int attack, Props? target) => DAMAGE(attack, target);

    /// <summary>
    /// Converts amounts of experience and health to the number of each item, using the largest items first. Returns null for an unknown
    /// type.
    /// </summary>
    public static Dictionary<int, int>? CalcDrop(Dictionary<DropType, int> drops)
    {
        Dictionary<int, int> items = [];
        foreach (var (type, amount) in drops)
        {
            var kinds = type switch { DropType.Exp => expItems, DropType.Hp => hpItems, _ => null };
            if (kinds == null)
            {
                LogUtils.Error($"Unsupported DropType: {type}");
                return null;
            }
            var left = amount;
            foreach (var (id, value) in kinds)
            {
                if (left >= value) items[id] = left / value;
                left %= value;
            }
        }
        return items;
    }
}
