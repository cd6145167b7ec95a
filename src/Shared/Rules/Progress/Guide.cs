namespace Common;

/// <summary>What starts a guide: a number of finished matches, the start of the match with that number, a rank or a level.</summary>
public enum GuideEvent { GameCount, GameStart, Rank, Level }

/// <summary>Where a guide is shown.</summary>
public enum GuideScene { Lobby, Game }

/// <summary>A small overlay that explains something when it is needed.</summary>
/// <param name="Index">The value of the event at which it starts.</param>
/// <param name="Prefab">Its template.</param>
/// <param name="Repeat">Whether it stays until its event happens again, and comes back with the next login.</param>
/// <param name="Priority">Of several that wait, those with the highest are shown.</param>
public sealed record Guide(int Id, GuideScene Scene, GuideEvent Event, int Index, string Prefab, bool Repeat, int Priority);
