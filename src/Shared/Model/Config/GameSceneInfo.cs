using System.Numerics;

namespace Common;

public class ListVector3
{
    public List<Vector3> List = [];
}

public class ListQuaternion
{
    public List<Quaternion> List = [];
}

/// <summary>Where robots roam and hide.</summary>
public class GameAiInfo
{
    public List<Vector3> RoamPosList = [], HidePosList = [];
}

public class GamePhysicInfo
{
    public List<ScenePhyInfo> PhyInfoList = [];
}

/// <summary>A shape that stands in the scene.</summary>
public class ScenePhyInfo
{
    public PhyInfo? PhyInfo;
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 Scale;
}

/// <summary>An entity that stands in the scene when the match starts.</summary>
public class EntityAppearInfo
{
    public int Id, ClassId;
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 Scale;
    public string Tag = "";
    /// <summary>The tag of places on the map: the entity stands at each of them, moved by Pos.</summary>
    public string Place = "";
}

/// <summary>Lets entities appear again and again.</summary>
public class EntitySpawnInfo
{
    public List<int> IdList = [];
    [SameLengthAs(nameof(IdList))] public List<int> WeightList = [];
    /// <summary>Where they appear; anywhere on the floor if neither this nor Place says it.</summary>
    public List<Vector3> PosList = [];
    [SameLengthAs(nameof(PosList), MayBeEmpty = true)] public List<Quaternion> RotList = [];
    /// <summary>The tag of places on the map, which are added to PosList.</summary>
    public string Place = "";
    public int InitialAmount;
    public float InitialDelay;
    public int UpdateAmount, MaxAmount, SpawnTimes;
    public bool OnlySpawnWhileDestroyed;
    public float UpdateDelay = 30, UpdateDelayRange;
    public List<int> SpawnAction = [];
}

public class FactionScoreInfo
{
    /// <summary>The score at which a faction completes the match.</summary>
    public int CompleteScore;
    /// <summary>The scores at which the interface warns.</summary>
    public int[] WarningScores = [];
}

/// <summary>A block that closes a part of the navigation mesh while it stands.</summary>
public class FixtureBlockSpawnInfo
{
    public float Percent = 1;
    public int ClassId;
    public Vector3 pos;
    public Quaternion Rot;
    public int NavMask;
}

public class MonsterBatchInfo
{
    public float Delay;
    public string MonsterSpawnerTag = "";
    public bool AfterDie;
}

public class MonsterKillRecorderInfo
{
    public int NormalMoney, BossMoney;
}

/// <summary>How many of the goods may be bought up to which round.</summary>
public class RestrictInfo
{
    public List<int> RoundIndex = [];
    [SameLengthAs(nameof(RoundIndex))] public List<int> MaxCount = [];
}

/// <summary>A character that the first lesson brings along.</summary>
public class GuideNpcInfo
{
    public int Faction, PosIndex, CharacterClassId, DefaultWeaponClassId;
    public List<int> ActionList = [];
    public List<AIStrategyInfo> AiStrategyList = [];
}
