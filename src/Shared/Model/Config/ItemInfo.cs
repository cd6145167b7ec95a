using System.Text.Json.Serialization;

namespace Common;

public class ItemInfo : EntityInfo
{
    public PhyInfo? PhyInfo;
    public ItemTouchType TouchType;
    public ItemVisibleType VisibleType;
    /// <summary>Action type for touching the item. Characters that can't start such an action can't take the item.</summary>
    public MyActionType TouchAction = MyActionType.TouchItem;
    public int Amount = 1;
    public bool InBag;
    /// <summary>Whether several items of this class fit into one cell of the bag.</summary>
    public bool Overlay;
    public float DelayTouch;
}

public class ItemPassiveBuffInfo : ItemInfo
{
    public ItemPassiveBuffInfo() => EntityType = EntityType.ItemPassiveBuff;

    /// <summary>Health for the character that touches the item. With HpToExp, health above the maximum becomes experience.</summary>
    public int Hp;
    public int Exp, Money, Level, Anger, Bullet;
    public bool HpToExp = true;
    /// <summary>Added to the properties of the character that touches the item. PropValues holds the value of each key.</summary>
    public List<PropType>? PropKeys;
    [SameLengthAs(nameof(PropKeys))] public List<int> PropValues = [];
    [JsonIgnore] public Dictionary<PropType, int> PropDict = [];
    /// <summary>Whether to play the standard pickup effect.</summary>
    public bool UseGlobalEffect = true;
    /// <summary>Effect that plays on the character that touches the item; below 1 for none.</summary>
    public int EffectTrigger;

    public override void Init() => PropDict = Pairs.ToDictionary(PropKeys, PropValues, nameof(PropKeys));
}

public class ItemActionInfo : ItemInfo
{
    public ItemActionInfo() => EntityType = EntityType.ItemAction;

    public int[] ActionList = [];
}

public class ItemBulletInfo : ItemInfo
{
    public ItemBulletInfo() => (EntityType, InBag) = (EntityType.ItemBullet, true);
}

public class ItemBagActionInfo : ItemInfo
{
    public ItemBagActionInfo() => (EntityType, InBag) = (EntityType.ItemBagAction, true);

    public int ActionId;
}

public class ItemSubstitueInfo : ItemInfo
{
    public ItemSubstitueInfo() => EntityType = EntityType.ItemSubstitue;

    public int SubstitueTimes;
    public CharacterAiType AiType;
}

public class ItemSkillInfo : ItemInfo
{
    public ItemSkillInfo() => EntityType = EntityType.ItemSkill;

    public int SkillId;
}

public class ItemSourceSkillInfo : ItemInfo
{
    public ItemSourceSkillInfo() => EntityType = EntityType.ItemSourceSkill;

    public int SkillId;
    public bool WaitSkillEnd;
}

public enum ItemTouchType { Any, Self, Enermy, Friend }

public enum ItemVisibleType { Any, Self, Enermy, Friend }
