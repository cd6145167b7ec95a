using Engine;

namespace Client;

static class LanguageExtensions
{
    /// <summary>Runs an action whenever the player changes the language. Used for labels that are composed in code.</summary>
    public static void WhenLanguageChanges(this Component component, Action action)
    {
        component.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), (string key) =>
        {
            if (key == SettingManager.LANGUAGE) action();
        });
    }
}
