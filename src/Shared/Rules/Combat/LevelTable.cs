namespace Common;

/// <summary>A table with a row for each level of a mode, without gaps.</summary>
public sealed class LevelTable<T>
{
    readonly List<T> rows = [];

    public int MinLevel { get; private set; } = int.MaxValue;
    public int MaxLevel => rows.Count == 0 ? int.MinValue : MinLevel + rows.Count - 1;

    /// <summary>The row of a level; beyond the table's ends that of the nearest one.</summary>
    public T this[int level] => rows[Math.Clamp(level, MinLevel, MaxLevel) - MinLevel];

    /// <returns>Whether the level follows the last one.</returns>
    public bool Add(int level, T row)
    {
        if (rows.Count == 0) MinLevel = level;
        else if (level != MaxLevel + 1) return false;
        rows.Add(row);
        return true;
    }
}
