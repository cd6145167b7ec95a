namespace Common;

/// <summary>How a match treats a player: the first ones are made easier, lost ones are made up for.</summary>
public enum GameStyle { Normal, First, Second, Third, Compensate }

/// <summary>How many robots join, and when, for a player of one style.</summary>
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
    /// <summary>First for the robots on the player's side, then for all others.</summary>
    public List<GameStyleFactionRobotInfo> FactionInfos = [];
    public int AllRobotCount { get; set; }
    public int MaxPlayerCount { get; set; }
    public List<int> MaxPlayerFactions { get; set; } = [];
}

/// <summary>By which rank robots play: a fixed one, or that of the people and some more.</summary>
public class GameStyleFactionRobotInfo
{
    public bool UseRank;
    public int Rank, RankAdd, Count;
}
