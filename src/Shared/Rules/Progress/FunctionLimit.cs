namespace Common;

/// <summary>Features that a new player doesn't have yet.</summary>
public enum FunctionType { UniqueSkill, Switch, Roll, Game, Team }

/// <summary>What of a player decides whether a feature is open: finished matches, rank or level.</summary>
public enum LimitCondition { GameCount, Rank, Level }

/// <summary>The value from which on a feature is open.</summary>
public sealed record FunctionLimit(LimitCondition Condition, int Val);

/// <summary>A feature; the index of a mode is its class, else it is 0.</summary>
public sealed record LimitFunction(FunctionType FunctionType, int Index);
