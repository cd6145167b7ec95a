namespace Common;

/// <summary>Difficulty of a match for a player. First matches are easier, and so are matches after repeated losses (Compensate).</summary>
public enum GameStyle { Normal, First, Second, Third, Compensate }

/// <summary>Settings for the robots in the match of a player with a certain style: how many join, when and how strong.</summary>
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
    /// <summary>Settings for the robots on the player's side, then for all others.</summary>
    public List<GameStyleFactionRobotInfo> FactionInfos = [];
    public int AllRobotCount { get; set; }
    public int MaxPlayerCount { get; set; }
    public List<int> MaxPlayerFactions { get; set; } = [];
}

/// <summary>The rank at which robots play: Rank if UseRank is set, otherwise that of the human players. RankAdd is added to it.</summary>
public class GameStyleFactionRobotInfo
{
    public bool UseRank;
    public int Rank, RankAdd, Count;
}
