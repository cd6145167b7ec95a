using System.Collections.Immutable;
using Base;

namespace Common;

/// <summary>Reads the steps of a skill from the files in its folder.</summary>
static class SkillTriggers
{
    /// <summary>
    /// A file is read as the first class whose kind its name contains. Kinds whose names contain other ones come first.
    /// </summary>
    static readonly ImmutableArray<(string Kind, Type Class)> kinds =
    [
        .. new[]
        {
            typeof(HitInfoDefaultPick), typeof(HitInfoDefaultKillStatus), typeof(HitInfoDefault),
            typeof(HitInfoTrackPenetrate), typeof(HitInfoTrack), typeof(HitInfoAssistant), typeof(HitInfoAnimation),
            typeof(HitInfoTargetPos), typeof(HitInfoWeaponPartPeriod), typeof(HitInfoWeaponPartStay),
            typeof(HitInfoWeaponPart), typeof(StInfoDestroyWeapon), typeof(StInfoAssistantAction),
            typeof(StInfoWeaponPartFlyTrace), typeof(StInfoWeaponPartFly), typeof(HitInfoPeriodScale),
            typeof(HitInfoPeriod), typeof(StInfoSourceAction), typeof(StInfoSourceWeaponAction), typeof(StInfoSubSkill),
            typeof(StInfoWeaponChargeSkill), typeof(StInfoChargeSkill), typeof(StInfoSourceMoveToTarget),
            typeof(StInfoSourceMove), typeof(StInfoCreateEntity), typeof(StInfoShootBubble), typeof(StInfoMoveAround),
            typeof(StInfoAimSkill), typeof(StInfoCountDown), typeof(StInfoCreateMatterRegion),
            typeof(HitGridTerrainInfoPeriod), typeof(HitGridTerrainInfoTargetPos), typeof(HitGridTerrainInfo),
            typeof(HitInfoSelf)
        }.Select(type => (type.Name.Replace("StInfo", "").Replace("Info", ""), type))
    ];

    public static List<SkillTriggerInfo?> Read(ConfigFiles files, string folder)
    {
        var list = folder + "trigger_list.json";
        List<SkillTriggerInfo?> triggers = [];
        foreach (var entry in files.Read<MyListDict>(list).List)
        {
            var index = entry.Keys.IndexOf("file");
            if (index < 0 || index >= entry.Values.Count)
                throw new ConfigException(list, 0, $"The trigger {triggers.Count} names no \"file\".");
            var name = entry.Values[index];
            var type = kinds.FirstOrDefault(kind => name.Contains(kind.Kind, StringComparison.Ordinal)).Class;
            if (type == null)
                files.Problems.Add(new ConfigProblem(list, ResouceUtils.LineWith(list, name),
                    $"{name} is of no kind that {nameof(SkillTriggers)} knows.{Spelling.Hint(Path.GetFileNameWithoutExtension(name)[(name.IndexOf('_') + 1)..], kinds.Select(kind => kind.Kind))}"));
            triggers.Add(type == null ? null : files.Read<SkillTriggerInfo>(folder + name, type));
        }
        return triggers;
    }
}
