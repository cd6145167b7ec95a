namespace Common;

public class StoreInfo : EntityInfo
{
    public StoreInfo() => EntityType = EntityType.Store;

    public PhyInfo? PhyInfo;
    /// <summary>The faction that can buy here; negative for all.</summary>
    public int Faction = -1;
    /// <summary>ClassIds of the goods.</summary>
    public List<int> EntityIdList = [];
    /// <summary>Prices of the goods; negative for the standard price of the class.</summary>
    [SameLengthAs(nameof(EntityIdList), MayBeEmpty = true)] public List<int> EntityPriceList = [];
}

public class ManualStoreInfo : StoreInfo
{
    public ManualStoreInfo() => EntityType = EntityType.ManualStore;

    /// <summary>The role that can buy here; None for both.</summary>
    public RoleType RoleType;
}

public class AutoStoreInfo : StoreInfo
{
    public AutoStoreInfo() => EntityType = EntityType.AutoStore;

    [SameLengthAs(nameof(EntityIdList), MayBeEmpty = true)] public List<int> EntityWeightList = [];
    public float RefreshInterval;
    /// <summary>Duration in seconds of the animation after a purchase; 0 for none. The goods arrive immediately.</summary>
    public float DeliveryInterval;
}

public class AutoStoreInTypeInfo : AutoStoreInfo
{
    public AutoStoreInTypeInfo() => EntityType = EntityType.AutoStoreInType;

    public int Catalog;
    public string WeightPostfix = "";
}

/// <summary>Defines what the stores of the arena offer, and how much of it.</summary>
public class AutoStoreInTypeControllerInfo
{
    public List<int> RestrictClassId = [];
    [SameLengthAs(nameof(RestrictClassId))] public List<RestrictInfo> RestrictInfo = [];
    public string NormalWeightPostfix = "", InferiorWeightPostfix = "";
    public int InferiorScore;
}
