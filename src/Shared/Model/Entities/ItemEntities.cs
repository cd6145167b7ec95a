namespace Common;

/// <summary>A thing that is touched or picked up.</summary>
public class ItemEntity : ActingEntity
{
    /// <summary>Who dropped it.</summary>
    public SourceInfo? SourceInfo;
    /// <summary>How often it can still be used; at most 127 can travel.</summary>
    public int Amount;

    public ItemInfo ItemInfo => (ItemInfo)Info;

    /// <summary>Whether clients take it away by themselves when it is used up. Otherwise the server tells them.</summary>
    public virtual bool IsRemovedByClients => false;

    /// <summary>
    /// Does to a character's record what touching it does. Both sides of the network call it, so that clients are told only who has touched
    /// what.
    /// </summary>
    public virtual void Touch(CharacterEntity character) { }

    /// <summary>Takes one use.</summary>
    /// <returns>Whether that was the last one.</returns>
    public bool ConsumeUse()
    {
        if (Amount <= 0) return false;
        Amount--;
        return Amount == 0;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.ExactRecord(ref ActionHandler);
        w.Source(ref SourceInfo);
        w.SByte(ref Amount);
    }
}

/// <summary>Changes who touches it: health, anger, coins, experience or other properties.</summary>
public class ItemPassiveBuffEntity : ItemEntity
{
    /// <summary>Coins on top of the configured ones.</summary>
    public int AdditionMoney;

    public ItemPassiveBuffInfo ItemPassiveBuffInfo => (ItemPassiveBuffInfo)Info;
    public override bool IsRemovedByClients => true;

    public override void Touch(CharacterEntity character)
    {
        var buff = ItemPassiveBuffInfo;
        character.AddPassivePropDict(buff.PropDict);
        if (buff.Hp != 0) Cure(character, buff);
        if (buff.Anger != 0) character.AddAnger(buff.Anger);
        if (buff.Money != 0) character.Money += buff.Money + AdditionMoney;
        if (buff.Exp != 0) character.SetExp(character.Exp + buff.Exp);
        if (buff.Level != 0) AddLevel(character, buff.Level);
    }

    /// <summary>Health beyond the most becomes growth, if its class says so.</summary>
    static void Cure(CharacterEntity character, ItemPassiveBuffInfo buff)
    {
        var most = character.GetProp(PropType.MaxHp);
        var scale = 1f;
        if (character.Game?.GetEntity(character.Weapon) is WeaponEntity weapon)
            scale = Formula.GetFloatProp(Formula.MergeKitProp(character.PropDict, weapon.KitPropDict), PropType.HPItemScale);
        var hp = (int)((long)most * character.Hp / CharacterEntity.FullHp) + (int)(scale * buff.Hp);
        character.SetHp(hp > most ? CharacterEntity.FullHp : (int)((float)hp / most * CharacterEntity.FullHp));
        if (hp > most && buff.HpToExp) character.SetExp(character.Exp + hp - most);
    }

    static void AddLevel(CharacterEntity character, int levels)
    {
        var key = character.Game?.Info.LevelCfgKey ?? "";
        NumericalManager.Instance.GetMinMaxLevel(out var least, out var most, key);
        var level = MathUtils.Clamp(least, most, character.Level + levels);
        if (level != character.Level) character.SetExp(NumericalManager.Instance.GetLevelExp(level, key));
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref AdditionMoney);
    }
}

public class ItemSubstitueEntity : ItemEntity
{
    public ItemSubstitueInfo ItemSubstitueInfo => (ItemSubstitueInfo)Info;
}

public class ItemBulletEntity : ItemEntity
{
    public ItemBulletInfo BulletInfo => (ItemBulletInfo)Info;
}

public class ItemBagActionEntity : ItemEntity
{
    public ItemBagActionInfo BagActionInfo => (ItemBagActionInfo)Info;
}

public class ItemActionEntity : ItemEntity
{
    public ItemActionInfo ItemActionInfo => (ItemActionInfo)Info;
    public override bool IsRemovedByClients => true;
}

public class ItemSkillEntity : ItemEntity
{
    public ItemSkillInfo ItemSkillInfo => (ItemSkillInfo)Info;
    public override bool IsRemovedByClients => true;
}

public class ItemSourceSkillEntity : ItemEntity
{
    public ItemSourceSkillInfo ItemSkillInfo => (ItemSourceSkillInfo)Info;
}
