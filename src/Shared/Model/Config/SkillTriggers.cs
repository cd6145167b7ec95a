using System.Collections.Immutable;
using Base;

namespace Common;

/// <summary>Reads the steps of a skill from the files in its folder.</summary>
static class SkillTriggers
{
    /// <summary>
    /// The step types with their configuration classes. A file gets the first type that occurs in its name. Longer types come first,
    /// because some contain the name of a shorter one.
    /// </summary>
    static readonly ImmutableArray<(string Kind, Type Class)> kinds =
    [
        .. from kind in Enum.GetNames<SkillTriggerType>()
           let type = FindInfoType(kind)
           where type != null
           orderby kind.Length descending
           select (kind, type),
    ];

    /// <summary>
    /// Returns the configuration class of a step type, such as HitInfoTrack for HitTrack or StInfoSubSkill for SubSkill; null if there is
    /// none.
    /// </summary>
    internal static Type? FindInfoType(string kind)
    {
        const string terrain = "HitGridTerrain", hit = "Hit", info = "Info";
        var name = "St" + info + kind;
        if (kind.StartsWith(terrain, StringComparison.Ordinal)) name = kind.Insert(terrain.Length, info);
        else if (kind.StartsWith(hit, StringComparison.Ordinal)) name = kind.Insert(hit.Length, info);
        return typeof(SkillTriggers).Assembly.GetType($"{nameof(Common)}.{name}");
    }

    public static List<SkillTriggerInfo?> Read(ConfigFiles files, string folder)
    {
        var list = folder + "trigger_list.json";
        List<SkillTriggerInfo?> triggers = [];
        foreach (var entry in files.Read<MyListDict>(list).List)
        {
            var index = entry.Keys.IndexOf("file");
            if (index < 0 || index >= entry.Values.Count)
                throw new ConfigException(list, 0, $"Trigger {triggers.Count} has no \"file\".");
            var name = entry.Values[index];
            var (kind, type) = kinds.FirstOrDefault(kind => name.Contains(kind.Kind, StringComparison.Ordinal));
            if (type == null) files.Problems.Add(UnknownKind(list, name));
            triggers.Add(type == null ? null : ReadStep(files, folder + name, type, kind));
        }
        return triggers;
    }

    static SkillTriggerInfo ReadStep(ConfigFiles files, string file, Type type, string kind)
    {
        var step = files.Read<SkillTriggerInfo>(file, type);
        // A class that doesn't set its own type has the type of its base class, so set the actual type here, unless the file changes it.
        var defaultType = ((SkillTriggerInfo)Activator.CreateInstance(type)!).TriggerType;
        if (step.TriggerType == defaultType) step.TriggerType = Enum.Parse<SkillTriggerType>(kind);
        return step;
    }

    static ConfigProblem UnknownKind(string list, string name)
    {
        var typeName = Path.GetFileNameWithoutExtension(name)[(name.IndexOf('_') + 1)..];
        var hint = Spelling.Hint(typeName, kinds.Select(kind => kind.Kind));
        var message = $"unsupported hitInfo file: {name}";
        return new(list, ResouceUtils.FindLine(list, name), hint == "" ? message : $"{message}.{hint}");
    }
}
