namespace Common;

/// <summary>Difficulty of a match for a player. First matches are easier, and so are matches after repeated losses (Compensate).</summary>
public enum GameStyle { Normal, First, Second, Third, Compensate }

/// <summary>Settings for the robots in matches of a given difficulty: how many join, when they join, and how strong they are.</summary>
public class GameStyleInfo
{
    public List<GameStyleRobotInfo> RobotInfos = [];
    public List<int> AiReduceThreshold = [];
    public int AiMax;
    public int[] AiAddMeThreshold = [], AiAddEnemyThreshold = [];
    public float RobotMinTime = 1, RobotMaxTime = 3;
    public int RobotFillAmount = -1;
    public float RobotFillMinTime = 10, RobotFillMaxTime = 20;
}

public class GameStyleRobotInfo
{
    /// <summary>Settings for robots on the player's side, followed by settings for robots on all other sides.</summary>
    public List<GameStyleFactionRobotInfo> FactionInfos = [];
    public int AllRobotCount { get; set; }
    public int MaxPlayerCount { get; set; }
    public List<int> MaxPlayerFactions { get; set; } = [];
}

/// <summary>
/// The rank at which robots play: Rank if UseRank is set, otherwise the human players' rank. RankAdd is added in both cases.
/// </summary>
public class GameStyleFactionRobotInfo
{
    public bool UseRank;
    public int Rank, RankAdd, Count;
}
