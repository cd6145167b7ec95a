namespace Common;

/// <summary>A table with one row for each level, without gaps.</summary>
public sealed class LevelTable<T>
{
    readonly List<T> rows = [];

    public int MinLevel { get; private set; } = int.MaxValue;
    public int MaxLevel => rows.Count == 0 ? int.MinValue : MinLevel + rows.Count - 1;

    /// <summary>The row of a level. Levels outside the table use the nearest row.</summary>
    public T this[int level] => rows[Math.Clamp(level, MinLevel, MaxLevel) - MinLevel];

    /// <returns>False if the level doesn't follow the last one, in which case the row isn't added.</returns>
    public bool Add(int level, T row)
    {
        if (rows.Count == 0) MinLevel = level;
        else if (level != MaxLevel + 1) return false;
        rows.Add(row);
        return true;
    }
}
