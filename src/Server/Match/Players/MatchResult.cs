namespace Server;

/// <summary>How a match has ended for a player.</summary>
/// <param name="WinSide">Below 0 for none.</param>
/// <param name="Best">The best toys, by the numbers of their entities.</param>
/// <param name="Place">From 0 on.</param>
sealed record MatchResult(bool IsWon, int WinSide, List<int> Best, int Place);
