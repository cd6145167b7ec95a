namespace Common;

public class StoreInfo : EntityInfo
{
    public StoreInfo() => EntityType = EntityType.Store;

    public PhyInfo? PhyInfo;
    /// <summary>The faction that may buy; below 0 everybody.</summary>
    public int Faction = -1;
    /// <summary>The goods.</summary>
    public List<int> EntityIdList = [];
    /// <summary>Their prices; below 0 the price of the class.</summary>
    [SameLengthAs(nameof(EntityIdList), MayBeEmpty = true)] public List<int> EntityPriceList = [];
}

public class ManualStoreInfo : StoreInfo
{
    public ManualStoreInfo() => EntityType = EntityType.ManualStore;

    /// <summary>The side that may buy; None for both.</summary>
    public RoleType RoleType;
}

public class AutoStoreInfo : StoreInfo
{
    public AutoStoreInfo() => EntityType = EntityType.AutoStore;

    [SameLengthAs(nameof(EntityIdList), MayBeEmpty = true)] public List<int> EntityWeightList = [];
    public float RefreshInterval;
    /// <summary>Above 0: seconds that a purchase takes to arrive.</summary>
    public float DeliveryInterval;
}

public class AutoStoreInTypeInfo : AutoStoreInfo
{
    public AutoStoreInTypeInfo() => EntityType = EntityType.AutoStoreInType;

    public int Catalog;
    public string WeightPostfix = "";
}

/// <summary>What the stores of the arena offer, and how much of it.</summary>
public class AutoStoreInTypeControllerInfo
{
    public List<int> RestrictClassId = [];
    [SameLengthAs(nameof(RestrictClassId))] public List<RestrictInfo> RestrictInfo = [];
    public string NormalWeightPostfix = "", InferiorWeightPostfix = "";
    public int InferiorScore;
}
