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

/// <summary>Positions where robots roam and hide.</summary>
public class GameAiInfo
{
    public List<Vector3> RoamPosList = [], HidePosList = [];
}

public class GamePhysicInfo
{
    public List<ScenePhyInfo> PhyInfoList = [];
}

/// <summary>A collision shape in the scene.</summary>
public class ScenePhyInfo
{
    public PhyInfo? PhyInfo;
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 Scale;
}

/// <summary>An entity that is in the scene when the match starts.</summary>
public class EntityAppearInfo
{
    public int Id, ClassId;
    public Vector3 Pos;
    public Quaternion Rot;
    public Vector3 Scale;
    public string Tag = "";
    /// <summary>Tag of positions on the map. If set, an entity is placed at each of them, with Pos as an offset.</summary>
    public string Place = "";
}

/// <summary>A spawner that creates entities repeatedly.</summary>
public class EntitySpawnInfo
{
    public List<int> IdList = [];
    [SameLengthAs(nameof(IdList))] public List<int> WeightList = [];
    /// <summary>Spawn positions. If both this and Place are empty, the entities appear anywhere on the floor.</summary>
    public List<Vector3> PosList = [];
    [SameLengthAs(nameof(PosList), MayBeEmpty = true)] public List<Quaternion> RotList = [];
    /// <summary>Tag of positions on the map that are added to PosList.</summary>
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
    /// <summary>The score at which a faction wins.</summary>
    public int CompleteScore;
    /// <summary>The scores at which the interface shows a warning.</summary>
    public int[] WarningScores = [];
}

/// <summary>A fixture that closes a navigation area until it is destroyed.</summary>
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

/// <summary>Limits how many of an item can be bought. Each MaxCount applies up to the round at the same index of RoundIndex.</summary>
public class RestrictInfo
{
    public List<int> RoundIndex = [];
    [SameLengthAs(nameof(RoundIndex))] public List<int> MaxCount = [];
}

/// <summary>A computer-controlled character in the tutorial.</summary>
public class GuideNpcInfo
{
    public int Faction, PosIndex, CharacterClassId, DefaultWeaponClassId;
    public List<int> ActionList = [];
    public List<AIStrategyInfo> AiStrategyList = [];
}
