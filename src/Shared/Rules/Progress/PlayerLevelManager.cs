namespace Common;

/// <summary>The experience that each player level needs.</summary>
public sealed class PlayerLevelManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "player_level_exp.csv";

    /// <summary>The experience at which each level begins, starting with the second level.</summary>
    readonly List<int> levelExp = [];

    public static PlayerLevelManager Instance { get; } = new();

    public int MaxLevel => levelExp.Count + 1;

    protected override void Load() => CsvUtils.Read(File, row => levelExp.Add(row.Get<int>("exp")));

    public int CalcLevelByExp(int exp)
    {
        CalcLevelByExp(exp, out var level, out _);
        return level;
    }

    /// <param name="nextLevelExp">The experience missing to the next level; <see cref="int.MaxValue"/> at the last one.</param>
    public void CalcLevelByExp(int exp, out int level, out int nextLevelExp)
    {
        var next = levelExp.FindIndex(needed => needed > exp);
        (level, nextLevelExp) = next < 0 ? (MaxLevel, int.MaxValue) : (next + 1, levelExp[next] - exp);
    }

    /// <summary>Returns the experience at which a level begins, or <see cref="int.MaxValue"/> if there is no such level.</summary>
    public int GetLevelExp(int level)
    {
        if (level < 2) return 0;
        return level > MaxLevel ? int.MaxValue : levelExp[level - 2];
    }
}
