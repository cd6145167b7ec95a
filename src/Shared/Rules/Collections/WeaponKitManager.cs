using System.Globalization;
using System.Text.Json;

namespace Common;

/// <summary>All kits for weapons.</summary>
public sealed class WeaponKitManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "weapon_kits.csv";
    const int MaxListedKits = 1000;

    /// <summary>The unparsed table cells that describe the changes of each kit.</summary>
    readonly Dictionary<int, string> effects = [];

    public static WeaponKitManager Instance { get; } = new();

    public Dictionary<int, WeaponKitInfo> InfoDict { get; } = [];

    protected override void Load() => CsvUtils.Read(File, row =>
    {
        var kit = new WeaponKitInfo
        {
            ClassId = row.Get<int>("id"),
            NameKey = row.Get<string>("name"),
            MemoKey = row.Get<string>("memo"),
            Unique = row.Get<bool>("unique"),
            EffectTrigger = row.Get("effect", 0),
            FitWeapons = row.FromJson("weapons", ReadIds) ?? throw row.Problem("weapons", "a value is missing"),
            Props = row.FromJson("prop", ReadProps),
            Params = row.FromJson("param", ReadParams),
            ReplaceProps = row.FromJson("replace", json => ReadByWeapon(json, ReadProps)),
            ReplaceParams = row.FromJson("replace_param", json => ReadByWeapon(json, ReadParams)),
        };
        row.AddTo(InfoDict, "id", kit.ClassId, kit);
        effects[kit.ClassId] = $"{row.Get("prop", "")},{row.Get("param", "")}";
    });

    static List<int> ReadIds(JsonElement json)
    {
        List<int> ids = [];
        foreach (var id in json.EnumerateArray()) ids.Add(id.GetInt32());
        return ids;
    }

    static Dictionary<PropType, int> ReadProps(JsonElement json)
    {
        Dictionary<PropType, int> props = [];
        foreach (var prop in json.EnumerateObject()) props[Enum.Parse<PropType>(prop.Name)] = prop.Value.GetInt32();
        return props;
    }

    static Dictionary<WeaponKitParamType, object> ReadParams(JsonElement json)
    {
        Dictionary<WeaponKitParamType, object> values = [];
        foreach (var param in json.EnumerateObject())
        {
            var type = Enum.Parse<WeaponKitParamType>(param.Name);
            values[type] = ConvertParam(type, param.Value) ?? throw new FormatException($"{param.Name} is unknown");
        }
        return values;
    }

    static Dictionary<int, T> ReadByWeapon<T>(JsonElement json, Func<JsonElement, T> read)
    {
        Dictionary<int, T> values = [];
        foreach (var weapon in json.EnumerateObject()) values.Add(int.Parse(weapon.Name, CultureInfo.InvariantCulture), read(weapon.Value));
        return values;
    }

    /// <summary>Converts a value to the type that <see cref="WeaponKitParamType"/> specifies. Returns null for an unknown type.</summary>
    public static object? ConvertParam(WeaponKitParamType type, JsonElement value) => type switch
    {
        WeaponKitParamType.ComboSkill => ReadComboSkills(value),
        WeaponKitParamType.SyringePoison => value.GetBoolean(),
        WeaponKitParamType.AutoAimType => Enum.Parse<AutoAimType>($"{value}"),
        WeaponKitParamType.NormalSkill or WeaponKitParamType.AimSkill => (int)value.GetInt64(),
        WeaponKitParamType.BrokenSkill or WeaponKitParamType.ShieldBrokenSkill => (int)value.GetInt64(),
        _ => null,
    };

    static List<WeaponComboSkillInfo> ReadComboSkills(JsonElement json)
    {
        List<WeaponComboSkillInfo> steps = [];
        foreach (var step in json.EnumerateArray())
            steps.Add(new WeaponComboSkillInfo
            {
                SkillId = ReadNumber(step.GetProperty("SkillID")), Time = ReadNumber(step.GetProperty("Time"))
            });
        return steps;
    }

    static int ReadNumber(JsonElement value) => int.Parse($"{value}", CultureInfo.InvariantCulture);

    public WeaponKitInfo? GetInfo(int id) => InfoDict.GetValueOrDefault(id);

    /// <summary>Returns the unparsed table text that describes a kit's changes.</summary>
    public string GetPropDesc(int id) => effects.GetValueOrDefault(id, ",");

    /// <summary>Returns the names of the weapons that a kit fits, separated by commas.</summary>
    public string GetFitWeapons(int id)
    {
        var names = from weapon in GetInfo(id)?.FitWeapons ?? []
                    let info = GameEntityManager.Instance.GetEntityInfo(weapon)
                    where info != null
                    select Host.Current.GetText(info.Name);
        return string.Join(',', names);
    }

    /// <summary>
    /// Converts counts of kits to a list with one entry per copy, best kits first. Longer lists are cut off after
    /// <see cref="MaxListedKits"/> entries.
    /// </summary>
    public static List<int> BreakKits(Dictionary<int, int> counts) =>
        [.. counts.Keys.Order(new CompareKit()).SelectMany(kit => Enumerable.Repeat(kit, Math.Max(0, counts[kit]))).Take(MaxListedKits)];

    /// <summary>Sorts kit ids: first -1, then kits without a reward, then the others by descending quality and ascending id.</summary>
    public sealed class CompareKit : IComparer<int>
    {
        public int Compare(int x, int y) => Key(x).CompareTo(Key(y));

        static (int, int) Key(int kit)
        {
            var reward = RewardInfo.Find(kit);
            return (reward == null ? int.MinValue : -(int)reward.Quality, kit);
        }
    }
}
