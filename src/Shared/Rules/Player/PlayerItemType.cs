namespace Common;

/// <summary>What a player has an amount of.</summary>
public enum PlayerItemType { Money, Score, Exp, HideScore, Diamond, Medal, Chest }
