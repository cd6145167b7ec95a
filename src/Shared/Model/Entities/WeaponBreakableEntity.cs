namespace Common;

public class WeaponBreakableEntity : WeaponEntity
{
    /// <summary>Remaining durability as a fraction of a new weapon's durability.</summary>
    public override int Health
    {
        get
        {
            if (WeaponInfo.Quality <= 0) return 0;
            return Math.Clamp(Quality * CharacterEntity.FullHp / WeaponInfo.Quality, 0, CharacterEntity.FullHp);
        }
        set => Quality = value * WeaponInfo.Quality / CharacterEntity.FullHp;
    }

    /// <summary>Includes the effect of the kit that makes cardboard boxes more durable.</summary>
    public override Dictionary<PropType, int> BattleProps
    {
        get
        {
            var props = WeaponInfo.BattlePropDict;
            if (!KitPropDict.TryGetValue(PropType.KongJuBoxDurationScale, out var durationScale)) return props;
            var maxHp = Formula.GetProp(props, PropType.MaxHp) * (1 + Formula.Int2Float(durationScale));
            return new(props) { [PropType.MaxHp] = (int)maxHp };
        }
    }

    public WeaponBreakableInfo WeaponBreakableInfo => (WeaponBreakableInfo)Info;
}
