namespace Common;

/// <summary>What a player receives coins for at the end of a match.</summary>
public enum MoneyReason { Win, Lose, Mvp }
