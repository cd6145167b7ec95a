using Common;
using Engine;

namespace Client;

/// <summary>Finds things that no template shows.</summary>
public static class Looks
{
    /// <summary>Goes through the classes that are loaded.</summary>
    public static IEnumerable<string> Problems() =>
        from info in GameEntityManager.Instance.EntityInfoDict.Values
        from problem in Problems(info)
        where problem != null
        select $"content/{GameEntityManager.Folder}{info.EntityType}_{info.ClassId}.json: {problem}";

    static IEnumerable<string?> Problems(EntityInfo info)
    {
        // Skills and places where monsters come from have one for all.
        if (info is SkillInfo or MonsterSpawnInfo) yield break;
        yield return Missing(info, GameObjectManager.PathOf(info), nameof(GameObjectManager));
        // Windows show weapons, and what players can be.
        if (info is WeaponInfo || info is CharacterInfo && RewardManager.Instance.GetRewardInfo(info.ClassId) != null)
            yield return Missing(info, UIModelManager.PathOf(info), nameof(UIModelManager));
    }

    static string? Missing(EntityInfo info, string path, string manager) =>
        path == "" ? $"{manager}.PathOf doesn't say where templates of the kind {info.EntityType} lie."
        : Resources.Files.Find(string.Format(path, info.ClassId)) == null ? $"There is no template {string.Format(path, info.ClassId)}.xml to show it."
        : null;
}
