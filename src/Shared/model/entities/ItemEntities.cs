namespace Common;

/// <summary>A thing that is touched or picked up.</summary>
public class ItemEntity : ActingEntity
{
    /// <summary>Who dropped it.</summary>
    public SourceInfo? SourceInfo;
    /// <summary>How often it can still be used; at most 127 can travel.</summary>
    public int Amount;

    public ItemInfo ItemInfo => (ItemInfo)Info;

    public override void Fields(Wire w)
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

    public override void Fields(Wire w)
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
}

public class ItemSkillEntity : ItemEntity
{
    public ItemSkillInfo ItemSkillInfo => (ItemSkillInfo)Info;
}

public class ItemSourceSkillEntity : ItemEntity
{
    public ItemSourceSkillInfo ItemSkillInfo => (ItemSourceSkillInfo)Info;
}
