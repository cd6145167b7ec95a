/*
 * Holds the drop settings that a mode's GameInfo carries in its DropInfo field: plain records
 * filled from configuration files, where a key that a file omits keeps the initial value given
 * here.
 */
namespace Common;

public class SingleDropInfo
{
    public DropHpType DropHp;
    public int Hp;
    public bool OnlyOnePerDrop;
    public List<SingleEntityDropInfo> EntityDropList = [];
    public float DropMinRange, DropMaxRange = 1;

    /// <summary>
    /// Searches from the front, so the first of several entries with the same EntityId wins; null
    /// if none matches.
    /// </summary>
    public SingleEntityDropInfo? FindInfo(int entityId) => EntityDropList.Find(drop => drop.EntityId == entityId);
}

public class SingleEntityDropInfo
{
    public int EntityId;
    public float Percent = 1;
    /// <summary>
    /// Both stay 0 if omitted, whereas NewSingleDropInfo starts them at 1.
    /// </summary>
    public int MinCount, MaxCount;
}

public class NewDropInfo
{
    public DropHpType DropHp;
    public int Hp, Exp;
    public List<NewSingleDropInfo> SingleInfoList = [];
    public float DropMinRange, DropMaxRange = 1;
}

public class NewSingleDropInfo
{
    public float Percent = 1;
    public int MinCount = 1, MaxCount = 1;
    public List<int> CatalogList = [];
    [SameLengthAs(nameof(CatalogList))] public List<int> CatalogWeightList = [];
    public string WeightPostfix = "";
}

/// <summary>
/// StableLargeFirst has the value 0, so records that omit DropHp get it.
/// </summary>
public enum DropHpType { StableLargeFirst, StableSmallFirst, Random }

/// <summary>Settings for the items that the entities and characters of a mode drop.</summary>
public class GameDropInfo
{
    public List<int> EntityIdList = [];
    public List<SingleDropInfo> DropInfoList = [];
    public List<NewDropInfo> NewDropInfoList = [], LevelDropInfoList = [];
    public bool CharacterDropEnable = true;
    public float DropHpMaxRange = 1.5f;
    public int DropHpMin;
    /// <summary>
    /// The initial value applies to DropExpRange alone; an omitted DropHpPercent is 0.
    /// </summary>
    public float DropHpPercent, DropExpRange = 1.5f;
    public int DropExpMin;
    public float DropExpPercent, DropMoneyPercent;
    public int MoneyItemClassID;
}
