namespace Common;

/// <summary>
/// Settings of the indicator on the ground that shows the range of a skill while its button is held. Its shape is derived from the skill's
/// steps.
/// </summary>
public class SkillIndicateInfo
{
    /// <summary>
    /// Values of <see cref="SkillType"/>: the availability of the skill depends on the weapon, on the throw or on the character. With any
    /// other value, the skill is always available.
    /// </summary>
    public const int WeaponSkill = 0, ThrowSkill = 1, CharacterSkill = 2;

    public int SkillType;
    /// <summary>Name of a custom indicator; empty for the standard one.</summary>
    public string IndicateName = "";
    /// <summary>Whether the indicator is shown from the start to the end of the skill.</summary>
    public bool ShowOnSkillStart;
    /// <summary>How long the indicator remains visible after the skill has started, in seconds.</summary>
    public float DelayHide;
}

/// <summary>The catalogue of skill indicators. Their ids are the names of their files.</summary>
public sealed class IndicateInfoManager : Catalogue
{
    internal const string Folder = Const.CONFIG_PATH + "Indicate/";
    const string ListFile = Folder + "indicate_list.txt";

    public static IndicateInfoManager Instance { get; } = new();

    public Dictionary<int, SkillIndicateInfo> InfoDict { get; } = [];

    public SkillIndicateInfo? GetIndicateInfo(int id) => InfoDict.GetValueOrDefault(id);

    /// <summary>Returns the indicator of a skill, or null if it has none or the id doesn't belong to a skill.</summary>
    public SkillIndicateInfo? FindForSkill(int skillId) => SkillInfo.Find(skillId) is { } skill ? GetIndicateInfo(skill.IndicateId) : null;

    internal override void Load(ConfigFiles files)
    {
        foreach (var name in ResouceUtils.LoadLines(ListFile)) files.CatchProblems(Folder + name, () => Add(files, name));
    }

    void Add(ConfigFiles files, string name)
    {
        if (!int.TryParse(name.Split('.')[0], out var id)) throw new ConfigException(ListFile, 0, $"{name} doesn't begin with a number.");
        var info = files.Read<SkillIndicateInfo>(Folder + name);
        if (!InfoDict.TryAdd(id, info)) throw new ConfigException(ListFile, 0, $"The indicator {id} is listed twice.");
    }
}
