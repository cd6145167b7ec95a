namespace Common;

/// <summary>How the mark of a skill shows while its button is held. What it covers is read from the steps of the skill.</summary>
public class SkillIndicateInfo
{
    /// <summary>What tells whether the skill can be used now: the weapon, the throw, or the character. Other numbers: always.</summary>
    public const int WeaponSkill = 0, ThrowSkill = 1, CharacterSkill = 2;

    public int SkillType;
    /// <summary>The name of a mark of its own.</summary>
    public string IndicateName = "";
    /// <summary>Shows from the skill's start to its end.</summary>
    public bool ShowOnSkillStart;
    /// <summary>Seconds that the mark stays after the skill has started.</summary>
    public float DelayHide;
}

/// <summary>Knows the marks on the floor by their numbers, which are the names of their files.</summary>
public sealed class IndicateInfoManager : Catalogue
{
    internal const string Folder = Const.CONFIG_PATH + "Indicate/";
    const string ListFile = Folder + "indicate_list.txt";

    public static IndicateInfoManager Instance { get; } = new();

    public Dictionary<int, SkillIndicateInfo> InfoDict { get; } = [];

    public SkillIndicateInfo? GetIndicateInfo(int id) => InfoDict.GetValueOrDefault(id);

    /// <summary>None for a skill without a mark, and for what is no skill.</summary>
    public SkillIndicateInfo? FindForSkill(int skillId) => SkillInfo.Find(skillId) is { } skill ? GetIndicateInfo(skill.IndicateId) : null;

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(ListFile)) files.CatchProblems(Folder + name, () => Add(files, name));
    }

    void Add(ConfigFiles files, string name)
    {
        if (!int.TryParse(name.Split('.')[0], out var id)) throw new ConfigException(ListFile, 0, $"{name} begins with no number.");
        var info = files.Read<SkillIndicateInfo>(Folder + name);
        if (!InfoDict.TryAdd(id, info)) throw new ConfigException(ListFile, 0, $"The mark {id} exists already.");
    }
}
