/*
 * Applies the configured effects of a touched item directly to the character. Touch runs on both
 * server and client, so AdditionMoney is serialised to give both the same sum. It doesn't count
 * uses; that is left to ConsumeUse.
 */
namespace Common;

/// <summary>An item that changes the health, anger, marbles, experience or other properties of the character that touches it.</summary>
public class ItemPassiveBuffEntity : ItemEntity
{
    /// <summary>Marbles in addition to the configured amount.</summary>
    public int AdditionMoney;

    public ItemPassiveBuffInfo ItemPassiveBuffInfo => (ItemPassiveBuffInfo)Info;
    public override bool IsRemovedByClients => true;

    public override void Touch(CharacterEntity character)
    {
        var buff = ItemPassiveBuffInfo;
        // Comes before Cure, which reads MaxHp and PropDict, so that changes made here count for
        // the healing.
        character.AddPassivePropDict(buff.PropDict);
        if (buff.Hp != 0) Cure(character, buff);
        if (buff.Anger != 0) character.AddAnger(buff.Anger);
        if (buff.Money != 0) character.Money += buff.Money + AdditionMoney;
        if (buff.Exp != 0) character.SetExp(character.Exp + buff.Exp);
        if (buff.Level != 0) AddLevel(character, buff.Level);
    }

    /// <summary>Heals the character. Health above the maximum becomes experience if the item's class allows that.</summary>
    static void Cure(CharacterEntity character, ItemPassiveBuffInfo buff)
    {
        var maxHp = character.GetProp(PropType.MaxHp);
        var scale = 1f;
        if (character.Game?.GetEntity(character.Weapon) is WeaponEntity weapon)
            scale = Formula.GetFloatProp(Formula.MergeKitProp(character.PropDict, weapon.KitPropDict), PropType.HPItemScale);
        // Hp is a fraction, so it is converted to points first, in long to avoid overflow. With
        // maxHp 2000, half health and a scaled bonus of 1200, hp is 2200: health becomes full and
        // the excess 200 can become experience.
        var hp = (int)((long)maxHp * character.Hp / CharacterEntity.FullHp) + (int)(scale * buff.Hp);
        character.SetHp(hp > maxHp ? CharacterEntity.FullHp : (int)((float)hp / maxHp * CharacterEntity.FullHp));
        if (hp > maxHp && buff.HpToExp) character.SetExp(character.Exp + hp - maxHp);
    }

    static void AddLevel(CharacterEntity character, int levels)
    {
        var key = character.Game?.Info.LevelCfgKey ?? "";
        NumericalManager.Instance.GetMinMaxLevel(out var minLevel, out var maxLevel, key);
        var level = MathUtils.Clamp(minLevel, maxLevel, character.Level + levels);
        // The level is raised through experience. If clamping leaves it unchanged, as at the
        // maximum, experience gained within the level is kept.
        if (level != character.Level) character.SetExp(NumericalManager.Instance.GetLevelExp(level, key));
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref AdditionMoney);
    }
}
