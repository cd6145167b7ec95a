using Common;

namespace Client;

/// <summary>A crumb, a plaster, a coin: changes whoever touches it.</summary>
public sealed class ItemPassiveBuff : Item
{
    public ItemPassiveBuffEntity? myItemPassiveBuffEntity => myEntity as ItemPassiveBuffEntity;

    public override void Touch(MyCharacter character)
    {
        var (buff, entity) = (myItemPassiveBuffEntity!.ItemPassiveBuffInfo, character.myCharacterEntity!);
        var level = entity.Level;
        entity.AddPassivePropDict(buff.PropDict);
        if (buff.Hp != 0) Cure(character, buff);
        if (buff.Anger != 0) entity.AddAnger(buff.Anger);
        if (buff.Money != 0) entity.Money += buff.Money + myItemPassiveBuffEntity.AdditionMoney;
        if (buff.Exp != 0) entity.SetExp(entity.Exp + buff.Exp);
        if (buff.Level != 0) AddLevel(entity, buff.Level);

        var effects = TriggerManager.Instance;
        if (buff.UseGlobalEffect) TriggerManager.ExecuteTrigger(effects?.myEatBuffTrigger, character.Obj, character.Obj);
        effects?.ExecuteTrigger(buff.EffectTrigger, character.Obj, character.Obj);
        if (entity.Level != level) TriggerManager.ExecuteTrigger(effects?.myPlayerUpgradeTrigger, character.Obj, character.Obj);
        UpdateAmount(destroy: true, destroyImmediate: true);
    }

    /// <summary>Health beyond the most becomes growth.</summary>
    static void Cure(MyCharacter character, ItemPassiveBuffInfo buff)
    {
        var entity = character.myCharacterEntity!;
        var (most, before, scale) = (entity.GetProp(PropType.MaxHp), entity.Hp, 1f);
        if (character.myEquipAgent.myWeapon?.myWeaponEntity is { } weapon)
            scale = Formula.GetFloatProp(Formula.MergeKitProp(entity.PropDict, weapon.KitPropDict), PropType.HPItemScale);
        var hp = (int)((long)most * before / CharacterEntity.FullHp) + (int)(scale * buff.Hp);
        if (hp > most)
        {
            entity.SetHp(CharacterEntity.FullHp);
            if (buff.HpToExp) entity.SetExp(entity.Exp + hp - most);
        }
        else entity.SetHp((int)((float)hp / most * CharacterEntity.FullHp));
        character.FireCure(entity.Hp - before);
    }

    static void AddLevel(CharacterEntity entity, int levels)
    {
        var key = MeManager.MainGame!.Info.LevelCfgKey;
        NumericalManager.Instance.GetMinMaxLevel(out var least, out var most, key);
        var level = MathUtils.Clamp(least, most, entity.Level + levels);
        if (level != entity.Level) entity.SetExp(NumericalManager.Instance.GetLevelExp(level, key));
    }
}
