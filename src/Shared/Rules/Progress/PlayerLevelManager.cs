namespace Common;

/// <summary>How much experience each level of a player takes.</summary>
public sealed class PlayerLevelManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "player_level_exp.csv";

    /// <summary>The experience at which each level from the second on begins.</summary>
    readonly List<int> levelExp = [];

    public static PlayerLevelManager Instance { get; } = new();

    public int MaxLevel => levelExp.Count + 1;

    protected override void Load() => CsvUtils.Read(File, row => levelExp.Add(row.Get<int>("exp")));

    public int CalcLevelByExp(int exp)
    {
        CalcLevelByExp(exp, out var level, out _);
        return level;
    }

    /// <param name="nextLevelExp">What is missing to the next level; the largest number at the last one.</param>
    public void CalcLevelByExp(int exp, out int level, out int nextLevelExp)
    {
        var next = levelExp.FindIndex(needed => needed > exp);
        (level, nextLevelExp) = next < 0 ? (MaxLevel, int.MaxValue) : (next + 1, levelExp[next] - exp);
    }

    /// <summary>The experience at which a level begins; the largest number beyond the last one.</summary>
    public int GetLevelExp(int level)
    {
        if (level < 2) return 0;
        return level > MaxLevel ? int.MaxValue : levelExp[level - 2];
    }
}
