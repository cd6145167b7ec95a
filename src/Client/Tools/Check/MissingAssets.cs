/*
 * Yields one line of text per problem, with the content file to which it belongs. Entities come
 * first: for each, the paths of its templates are built from its class id and looked up among the
 * resources, as are the effects of its skills. Then each text is searched for image names in each
 * language. The queries are lazy and read the managers' data only while the result is enumerated.
 */
using System.Text.RegularExpressions;
using Common;
using Engine;

namespace Client;

/// <summary>Finds entities that have no template, and texts that refer to missing images.</summary>
public static partial class MissingAssets
{
    public static IEnumerable<string> FindProblems() => FindInEntities().Concat(FindInTexts());

    /// <summary>
    /// A wrong name is reported once for each language in which it occurs, because translations can
    /// differ.
    /// </summary>
    static IEnumerable<string> FindInTexts() =>
        from text in LanguageManager.Instance.Dict
        from language in LanguageManager.Instance.GetLanguageList()
        from Match match in Icon().Matches(LanguageManager.Instance.GetText(text.Key, language))
        let name = match.Groups[1].Value
        where !RichTextGenerator.HasIcon(name)
        let location = $"content/{text.Value.Table.File}({text.Value.Line})"
        select $"{location}: {text.Key} shows [{name}] in {language}, but there is no such image or key.";

    /// <summary>
    /// Only a name with a slash counts as an image: [a/b] matches, but [a] doesn't. Braces are
    /// excluded, so [a/{0}], whose name is complete only after formatting, is skipped.
    /// </summary>
    [GeneratedRegex(@"\[([^][{}]+/[^][{}]+)\]")] private static partial Regex Icon();

    static IEnumerable<string> FindInEntities() =>
        from info in GameEntityManager.Instance.EntityInfoDict.Values
        from problem in FindProblems(info)
        where problem != null
        select $"content/{GameEntityManager.Folder}{info.EntityType}_{info.ClassId}.json: {problem}";

    /// <summary>
    /// Yields null for a check that passes; FindInEntities filters these out.
    /// </summary>
    static IEnumerable<string?> FindProblems(EntityInfo info)
    {
        // Skip skills and monster spawn points, because each of these types shares a single template.
        if (info is SkillInfo or MonsterSpawnInfo) yield break;
        yield return FindMissingTemplate(info, GameObjectManager.GetTemplatePath(info), nameof(GameObjectManager));
        (string User, int[] Skills) used = info switch
        {
            WeaponInfo weapon => ("weapon", [weapon.SkillId, weapon.BrokenSkillId]),
            ItemSourceSkillInfo item => ("item", [item.SkillId]),
            // Skins have the skills of their toy.
            CharacterInfo toy when !IsSkin(toy) => ("toy", [toy.DefSkillId, .. toy.SkillList]),
            _ => ("", []),
        };
        // Ids of 0 or less are skipped. The effect's id is the offset plus the skill's id, and
        // this sum is also the template's file name.
        foreach (var skill in used.Skills)
            if (skill > 0 && !ConfigCheck.HasEffect(EffectIds.Offset + skill))
                yield return $"There is no template Bundles/Prefabs/Trigger/{EffectIds.Offset + skill}.xml "
                    + $"to show how the {used.User} uses skill {skill}.";
        // Weapons, and the toys that players can own, also need a template for windows.
        if (info is WeaponInfo || info is CharacterInfo && RewardInfo.Find(info.ClassId) != null)
            yield return FindMissingTemplate(info, UIModelManager.GetPathFormat(info), nameof(UIModelManager));
    }

    /// <summary>
    /// A toy without a reward entry isn't a skin, so its skills are checked.
    /// </summary>
    static bool IsSkin(CharacterInfo toy) => RewardInfo.Find(toy.ClassId) is { RewardType: RewardType.CharacterSkin };

    static string? FindMissingTemplate(EntityInfo info, string path, string manager)
    {
        // Must come before the lookup, since an empty path has no place for the class id.
        if (path == "") return $"{manager} has no template path for the type {info.EntityType}.";
        var template = string.Format(path, info.ClassId);
        return Resources.Files.Find(template) == null ? $"There is no template {template}.xml to show it." : null;
    }
}
