namespace Common;

/// <summary>The currencies, scores and other amounts that a player has.</summary>
public enum PlayerItemType { Money, Score, Exp, HideScore, Diamond, Medal, Chest }
