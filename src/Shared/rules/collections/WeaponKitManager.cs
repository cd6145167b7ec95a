using System.Globalization;
using System.Text.Json;

namespace Common;

/// <summary>All kits for weapons.</summary>
public sealed class WeaponKitManager : ConfigManager
{
    const string File = Const.CONFIG_PATH + "weapon_kits.csv";

    /// <summary>The cells that tell what each kit changes, as they were written.</summary>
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
            FitWeapons = row.GetJson<List<int>>("weapons") ?? throw row.Problem("weapons", "a value is missing"),
            Props = row.GetJson<Dictionary<PropType, int>>("prop"),
            Params = row.Get<string?>("param", null) is { } param ? row.FromJson("param", () => Params(JsonDocument.Parse(param).RootElement)) : null,
            ReplaceProps = row.GetJson<Dictionary<int, Dictionary<PropType, int>>>("replace"),
            ReplaceParams = row.Get<string?>("replace_param", null) is { } replace ? row.FromJson("replace_param", () => JsonDocument.Parse(replace)
                .RootElement.EnumerateObject().ToDictionary(weapon => int.Parse(weapon.Name, CultureInfo.InvariantCulture), weapon => Params(weapon.Value))) : null,
        };
        if (!InfoDict.TryAdd(kit.ClassId, kit)) throw row.Problem("id", $"{kit.ClassId} occurs twice");
        effects[kit.ClassId] = $"{row.Get("prop", "")},{row.Get("param", "")}";
    });

    static Dictionary<WeaponKitParamType, object> Params(JsonElement values) =>
        values.EnumerateObject().Select(param => (Type: Enum.Parse<WeaponKitParamType>(param.Name), param.Value))
            .ToDictionary(param => param.Type, param => ConvertParam(param.Type, param.Value)!);

    /// <summary>The value of a change, as <see cref="WeaponKitParamType"/> tells; none for an unknown one.</summary>
    public static object? ConvertParam(WeaponKitParamType type, JsonElement value) => type switch
    {
        WeaponKitParamType.ComboSkill => value.EnumerateArray().Select(step => new WeaponComboSkillInfo
        {
            SkillId = Number(step.GetProperty("SkillID")), Time = Number(step.GetProperty("Time")),
        }).ToList(),
        WeaponKitParamType.SyringePoison => value.GetBoolean(),
        WeaponKitParamType.AutoAimType => Enum.Parse<AutoAimType>($"{value}"),
        WeaponKitParamType.NormalSkill or WeaponKitParamType.AimSkill or WeaponKitParamType.ShieldBrokenSkill or WeaponKitParamType.BrokenSkill =>
            (int)value.GetInt64(),
        _ => null,
    };

    static int Number(JsonElement value) => int.Parse($"{value}", CultureInfo.InvariantCulture);

    public WeaponKitInfo? GetInfo(int id) => InfoDict.GetValueOrDefault(id);

    /// <summary>What a kit changes, as its table says it.</summary>
    public string GetPropDesc(int id) => effects.GetValueOrDefault(id, ",");

    /// <summary>The names of the weapons that a kit fits.</summary>
    public string GetFitWeapons(int id) => string.Join(',', (GetInfo(id)?.FitWeapons ?? [])
        .Select(weapon => GameEntityManager.Instance.GetEntityInfo(weapon)).OfType<EntityInfo>().Select(weapon => Host.Current.GetText(weapon.Name)));

    /// <summary>Counted kits as a list with an entry for each copy, the best first.</summary>
    public static List<int> BreakKits(Dictionary<int, int> counts) =>
        [.. counts.Keys.Order(new CompareKit()).SelectMany(kit => Enumerable.Repeat(kit, Math.Max(0, counts[kit])))];

    /// <summary>Orders kit ids: -1 comes first, then those without a reward, then the best quality, then the smallest id.</summary>
    public sealed class CompareKit : IComparer<int>
    {
        public int Compare(int x, int y) => x == -1 ? -1 : y == -1 ? 1 : Key(x).CompareTo(Key(y));

        static (int, int) Key(int kit) => RewardManager.Instance.GetRewardInfo(kit) is { } reward ? (-(int)reward.Quality, kit) : (int.MinValue, kit);
    }
}
