namespace Common;

/// <summary>Features that new players have to unlock.</summary>
public enum FunctionType { UniqueSkill, Switch, Roll, Game, Team }

/// <summary>What unlocks a feature: the number of finished matches, the rank or the level.</summary>
public enum LimitCondition { GameCount, Rank, Level }

/// <summary>The value at which a feature is unlocked.</summary>
public sealed record FunctionLimit(LimitCondition Condition, int Val);

/// <summary>A feature. For modes, the index is the class id; otherwise it is 0.</summary>
public sealed record LimitFunction(FunctionType FunctionType, int Index);
