namespace Common;

/// <summary>What starts a guide: a number of finished matches, the start of the match with that number, a rank or a level.</summary>
public enum GuideEvent { GameCount, GameStart, Rank, Level }

/// <summary>Where a guide is shown.</summary>
public enum GuideScene { Lobby, Game }

/// <summary>A small overlay that explains something when it is needed.</summary>
/// <param name="Index">The value at which the event starts the guide.</param>
/// <param name="Prefab">The template of the guide.</param>
/// <param name="Repeat">
/// Whether the guide stays until its event happens again. For <see cref="GuideEvent.GameCount"/>, each login until then shows it again.
/// </param>
/// <param name="Priority">If several guides are waiting, only those with the highest priority are shown.</param>
public sealed record Guide(int Id, GuideScene Scene, GuideEvent Event, int Index, string Prefab, bool Repeat, int Priority);
