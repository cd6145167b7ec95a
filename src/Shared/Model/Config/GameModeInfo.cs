using System.Numerics;

namespace Common;

public class GameInfoTeamNormal : GameInfo
{
    public GameInfoTeamNormal() => GameType = GameType.TeamNormal;

    public float CheckCompleteDelay = 0.2f;
    public int[] LevelList = [], ScoreList = [];

    /// <summary>Returns the score for knocking out a character of a level.</summary>
    public int GetScore(int level) => Pairs.GetValue(level, LevelList, ScoreList);
}

/// <summary>Settings shared by the modes that are played in several rounds.</summary>
public class GameInfoTeamMatch : GameInfo
{
    public int MatchInterval = 2, StartMoney = 10, MoneyEachMatch = 5, MatchInvisible;
}

public class GameInfoTeamArena : GameInfoTeamMatch
{
    public GameInfoTeamArena() => GameType = GameType.TeamArena;

    public AutoStoreInTypeControllerInfo? StoreControllerInfo;
}

public class GameInfoMonsterDefence : GameInfo
{
    public GameInfoMonsterDefence() => GameType = GameType.MonsterDefence;

    public List<MonsterBatchInfo> BatchInfos = [];
    public string BaseSpawnTag = "";
    public MonsterKillRecorderInfo? MonsterKillRecoderInfo;
}

public class GameInfoTeamC4 : GameInfoTeamMatch
{
    public GameInfoTeamC4() => GameType = GameType.TeamC4;

    /// <summary>Duration of a round in seconds.</summary>
    public int MatchTime;
    /// <summary>ClassIds of the bomb and of the tool that disarms it faster.</summary>
    public int C4ClassID = 1009, ToolClassID = 1010;
    public float PlaceTime = 3, DisposeTime = 10, QuickDisposeTime = 5, ExplodeTime = 40;
    public int DefaultCTFaction, DefaultTFaction;
    public string TGoal = "", CTGoal = "";
    public int ChangeRoleScore, DisposeC4Score = 2, PlaceC4Score = 2;
    public bool CanRelive;
    public RoleType[] RoleArray = [];
    /// <summary>Respawn time and its increase with each knockout, in seconds, for the role at the same index of RoleArray.</summary>
    public int[] ReliveTime = [], ReliveTimeAdd = [];

    public override string GetGoal(int faction) => faction == DefaultTFaction ? TGoal : CTGoal;

    public int GetReliveTime(RoleType role) => Pairs.GetValue(role, RoleArray, ReliveTime);

    public int GetReliveTimeAdd(RoleType role) => Pairs.GetValue(role, RoleArray, ReliveTimeAdd);
}

public class GameInfoFreeFight : GameInfo
{
    public GameInfoFreeFight() => GameType = GameType.FreeFight;

    /// <summary>Durations of day and night in seconds. The match starts with the day.</summary>
    public float DayTime, NightTime;
    /// <summary>Respawn time in seconds for characters that are knocked out during the day.</summary>
    public float ReliveTime;
    public int PoisonFog;
    public Vector3 FogPos, FogRot;
}

public class GameInfoTrainingNovice : GameInfo
{
    public GameInfoTrainingNovice() => GameType = GameType.TrainingNovice;

    public int KillMoney = 5;
    public bool CanShowExitTip;
    public float ShowExitTipDelay = 45;
    public int ShowExitTipKillCount = 3;
}

public class GameInfoTeamStar : GameInfo
{
    public GameInfoTeamStar() => GameType = GameType.TeamStar;

    public float CheckCompleteDelay = 30;
    public int CompleteStar = 6, KillMoney = 3;
}

public class GameInfoTeamMine : GameInfo
{
    public GameInfoTeamMine() => GameType = GameType.TeamMine;

    public float CheckCompleteDelay = 30;
    public int CompleteMine = 16, KillMoney;
    public Vector3 RiverStart, RiverEnd;
    public float RiverWidth;
    public List<int> RiverGrids = [];
    public Vector3[] Pillars0 = [], Pillars1 = [], RoamPos0 = [], RoamPos1 = [];
}

public class GameInfoVudur : GameInfo
{
    public GameInfoVudur() => GameType = GameType.Vudur;

    /// <summary>Seconds before the safe zone shrinks, for each stage.</summary>
    public List<float> PosionDelay = [];
    /// <summary>Seconds that the shrinking takes, and the radius afterwards, for each stage.</summary>
    [SameLengthAs(nameof(PosionDelay))] public List<float> PosionDuration = [], PosionRadius = [];
    public Vector3 PosionCenter;
    /// <summary>Radius of the safe zone before the first stage.</summary>
    public float PosionInitialRaidus;
    public int PosionStatus, ReliveOperateEntity, PlaneClassId;
}

public class GameInfoGuide : GameInfo
{
    public GameInfoGuide() => GameType = GameType.Guide;

    public List<GuideNpcInfo> NpcList = [], EnemyList = [];
    public List<int> MeActionList = [];
    public List<AIStrategyInfo> MeAiStrategyList = [];

    /// <summary>The classes of entities that the tutorial's scene can spawn. The server rejects all others.</summary>
    public List<int> PreloadEntityId = [];
}
