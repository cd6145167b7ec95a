using System.Text.RegularExpressions;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Marks settings that contain text keys. String literals in the source code are checked as well: the initial value of a marked field, and
/// the arguments for a marked parameter.
/// </summary>
sealed class TextKeyAttribute : NameReferenceAttribute
{
    /// <summary>Ignores strings with placeholders, because they aren't keys but the text itself.</summary>
    public override string? GetProblem(object name) => ((string)name).Contains('{') ? null : FindProblem((string)name);

    public static string? FindProblem(string key)
    {
        var texts = LanguageManager.Instance.Dict;
        return texts.ContainsKey(key) ? null : $"There is no text {key}.{Spelling.Hint(key, texts.Keys)} Texts are in Config/text_*.csv.";
    }
}

/// <summary>Marks settings that contain the name of a window.</summary>
sealed class WindowAttribute : NameReferenceAttribute
{
    /// <summary>Whether the window is opened without any arguments.</summary>
    public bool OpensByName { get; init; }

    public override string? GetProblem(object name)
    {
        var window = (string)name;
        if (!WindowManager.HasWindow(window))
        {
            var hint = Spelling.Hint(window, Resources.Files.List("Bundles/Prefabs/NewUI"));
            return $"There is no window {window}.{hint} Windows are the templates in Prefabs/NewUI.";
        }
        if (!OpensByName || PopupInvoker.GetRequiredArguments(window) is not { Length: > 0 } requiredArguments) return null;
        return $"{window} can't be opened by its name alone: {window}.Popup needs {requiredArguments}.";
    }
}

/// <summary>Marks settings that contain the class id of an entity: a toy, a weapon or a thing.</summary>
sealed class EntityClassAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name) => GameEntityManager.Instance.GetEntityInfo((int)name) != null
        ? null
        : $"There is no class {name}: no file in Config/Entity has this number, or entity_list.txt doesn't list it.";
}

/// <summary>Marks settings that contain the id of a mode.</summary>
sealed class ModeAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name) => GameManager.Instance.GetGameInfo((int)name) != null
        ? null
        : $"There is no mode {name}: no file in Config/Game has this number, or game_list.txt doesn't list it.";
}

/// <summary>Marks settings that contain the id of a dialogue in the strip at the bottom of the screen.</summary>
sealed class DialogAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name) =>
        BottomDialogManager.Instance.GetTexts((int)name).Count > 0 ? null : $"There is no dialog {name} in Config/bottom_dialog.csv.";
}

/// <summary>Marks settings that contain the tag of an object.</summary>
sealed partial class TagAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name)
    {
        var templates = Directory.EnumerateFiles(Path.Combine(Resources.Files.Root, "Bundles"), "*.xml", SearchOption.AllDirectories);
        var templateTags = templates.SelectMany(static file => TagPattern().Matches(File.ReadAllText(file)))
            .Select(static tag => tag.Groups[1].Value);
        string[] tags = [.. templateTags, LobbyToys.CheapestTag];
        return tags.Contains(name) ? null : $"Nothing has the tag {name}.{Spelling.Hint((string)name, tags)}";
    }

    [GeneratedRegex(@"\btag=""(\w+)""")] private static partial Regex TagPattern();
}

/// <summary>Marks settings that contain the name of an effect parameter.</summary>
sealed class EffectParamAttribute : NameReferenceAttribute
{
    public override string? GetProblem(object name)
    {
        var parameter = (string)name;
        if (EffectParams.All.Contains(parameter)) return null;
        var hint = Spelling.Hint(parameter, EffectParams.All);
        return $"There is no effect parameter {parameter}.{hint} {nameof(EffectParams)} lists all of them.";
    }
}
