/*
 * Fills a dropdown with the languages' names and maps the chosen name back to its key for the
 * settings.
 */
using Engine;

namespace Client;

/// <summary>A list of the game's languages, each with its native name.</summary>
public sealed class SelectLanguageMsg : Component
{
    public IDropDown myDropdownUI;

    readonly Dictionary<string, string> myLanguageDict = [];

    protected override void WhenStarted()
    {
        foreach (var (key, language) in LanguageManager.Instance.LanguageDict) myLanguageDict[language.Get<string>("desc") ?? key] = key;
        myDropdownUI.Options = [.. myLanguageDict.Keys];
        // Keys and Values share one order, so the index fits the options; an unlisted language
        // gives -1, which becomes 0.
        myDropdownUI.SetQuietly(Math.Max(myLanguageDict.Values.ToList().IndexOf(SettingManager.Instance.Language), 0));
        myDropdownUI.Changed += chosen => SettingManager.Instance.Language = myLanguageDict[myDropdownUI.Options[chosen]];
    }
}
