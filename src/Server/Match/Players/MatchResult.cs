namespace Server;

/// <summary>How a match ended for a player.</summary>
/// <param name="WinSide">The winning side; negative for none.</param>
/// <param name="BestToyIds">Entity ids of the best toys.</param>
/// <param name="Place">The player's place, starting at 0.</param>
sealed record MatchResult(bool IsWon, int WinSide, List<int> BestToyIds, int Place);
