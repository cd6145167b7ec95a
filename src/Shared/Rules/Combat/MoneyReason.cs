namespace Common;

/// <summary>What coins at the end of a match are given for.</summary>
public enum MoneyReason { Win, Lose, Mvp }
