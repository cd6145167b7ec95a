using System.Numerics;

namespace Common;

/// <summary>
/// Shapes of skill indicators. <c>Default</c>, <c>Rect</c> and <c>Custom</c> have the size of their template; files set the size of the
/// others.
/// </summary>
public enum IndicateType { Default, Circle, Rect, ArrowAttack, ArrowThrow, CircleWithTrack, Custom, CircleWithMove }

/// <summary>Whether an indicator turns in the direction of the aim or moves to the point that the player aims at.</summary>
public enum IndicateDragType { Rotate, Move }

/// <summary>
/// Settings of the indicator on the ground that shows the range of a skill while its button is held. All sizes are for a character or
/// weapon of normal size, and grow with it.
/// </summary>
public record SkillIndicateInfo
{
    /// <summary>
    /// Values of <see cref="SkillType"/>: the availability of the skill depends on the weapon, on the throw or on the character. With any
    /// other value, the skill is always available.
    /// </summary>
    public const int WeaponSkill = 0, ThrowSkill = 1, CharacterSkill = 2;

    public int SkillType;
    public IndicateType Type;
    /// <summary>With <c>Move</c>, the skill's AimHitRadius and MaxAimDist replace the radii set here.</summary>
    public IndicateDragType DragType;
    /// <summary>Name of a custom indicator.</summary>
    public string IndicateName = "";
    /// <summary>Radius of circles.</summary>
    public float Radius;
    /// <summary>Width and length of arrows.</summary>
    public Vector2 Size;
    /// <summary>
    /// Position of the shape relative to the toy, which faces along z. Also the length of a track. For throws, it is where the weapon lands,
    /// however large the weapon is.
    /// </summary>
    public Vector3 Offset;
    /// <summary>Radius of an additional ring around the toy; 0 for none.</summary>
    public float RangeRadius;
    /// <summary>Whether the indicator is shown from the start to the end of the skill.</summary>
    public bool ShowOnSkillStart;
    /// <summary>How long the indicator remains visible after the skill has started, in seconds; 0 hides it with the release.</summary>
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
