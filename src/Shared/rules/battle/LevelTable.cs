namespace Common;

/// <summary>A table with a row for each level of a mode.</summary>
public sealed class LevelTable<T>
{
    public SortedList<int, T> Levels { get; } = [];

    public int MinLevel => Levels.Count > 0 ? Levels.GetKeyAtIndex(0) : int.MaxValue;
    public int MaxLevel => Levels.Count > 0 ? Levels.GetKeyAtIndex(Levels.Count - 1) : int.MinValue;

    /// <summary>The row of a level; beyond the table's ends that of the nearest one.</summary>
    public T Nearest(int level) => Levels[Math.Clamp(level, MinLevel, MaxLevel)];
}
