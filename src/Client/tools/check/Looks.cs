using Common;
using Engine;

namespace Client;

/// <summary>Finds things that no template shows.</summary>
public static class Looks
{
    /// <summary>Reads the classes that are loaded, and the rewards among them.</summary>
    public static IEnumerable<string> Problems() =>
        from info in GameEntityManager.Instance.EntityInfoDict.Values
        from path in Needed(info)
        where path == "" || Resources.Files.Find(path) == null
        select $"{GameEntityManager.Folder}{info.EntityType}_{info.ClassId}.json: " + (path == ""
            ? $"{nameof(GameObjectManager)}.{nameof(GameObjectManager.PathOf)} doesn't say where templates of the kind {info.EntityType} lie."
            : $"There is no template {path}.xml to show it.");

    static IEnumerable<string> Needed(EntityInfo info)
    {
        // Skills and places where monsters come from have one for all.
        if (info is SkillInfo or MonsterSpawnInfo) yield break;
        yield return string.Format(GameObjectManager.PathOf(info.EntityType), info.ClassId);
        // Windows show weapons, and what players can be.
        if (info is WeaponInfo) yield return string.Format(UIModelManager.WEAPON_PATH, info.ClassId);
        if (info is CharacterInfo && RewardManager.Instance.GetRewardInfo(info.ClassId) != null) yield return string.Format(UIModelManager.CHARACTER_PATH, info.ClassId);
    }
}
