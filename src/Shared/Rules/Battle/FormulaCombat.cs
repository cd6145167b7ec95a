namespace Common;

/// <summary>Damage, healing and what falls to the floor. Damage and healing are shares of the target's health.</summary>
public static partial class Formula
{
    static readonly int[] ExpItemIds = [ClassIds.Crumb, ClassIds.Cookie], ExpItemValues = [1, 5];
    static readonly int[] HpItemIds = [ClassIds.Plaster, ClassIds.Heart], HpItemValues = [20, 100];

    /// <summary>The strength of an attack against a target; negative when its defence is stronger.</summary>
    public static int ATTACK(int attack, Dictionary<PropType, int>? source, Dictionary<PropType, int>? target, SkillType type)
    {
        if (attack > 0) attack += GetProp(source, PropType.Attack);
        var raw = attack * GetFloatProp(source, PropType.AttackScale) * GetSkillDamageScale(source, type) - GetProp(target, PropType.Defence);
        return (int)(raw * ProtectPercent(GetProp(target, PropType.Protection)));
    }

    /// <summary>The share of an attack that comes through a protection.</summary>
    public static float ProtectPercent(int protect) => (float)Math.Pow(0.3677, Int2Float(protect));

    public static int DAMAGE(int attack, Dictionary<PropType, int>? target) =>
        Math.Max(0, (int)(attack / (float)GetProp(target, PropType.MaxHp) * FLOAT_SCALE));

    public static int CURE(int attack, Dictionary<PropType, int>? target) => DAMAGE(attack, target);

    /// <summary>The items that an amount of experience and health falls apart into, the largest first; none for an unknown kind.</summary>
    public static Dictionary<int, int>? CalcDrop(Dictionary<DropType, int> drops)
    {
        Dictionary<int, int> items = [];
        foreach (var (type, amount) in drops)
        {
            int[] ids, values;
            switch (type)
            {
                case DropType.Exp: (ids, values) = (ExpItemIds, ExpItemValues); break;
                case DropType.Hp: (ids, values) = (HpItemIds, HpItemValues); break;
                default:
                    LogUtils.Error($"Unsupported DropType: {type}");
                    return null;
            }
            var left = amount;
            for (var i = values.Length - 1; i >= 0; left %= values[i--])
                if (left >= values[i]) items[ids[i]] = left / values[i];
        }
        return items;
    }
}
