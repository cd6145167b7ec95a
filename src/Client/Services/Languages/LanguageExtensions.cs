using Engine;

namespace Client;

static class LanguageExtensions
{
    /// <summary>Writes texts that code puts together again whenever the player chooses another language.</summary>
    public static void WhenLanguageChanges(this Component component, Action write)
    {
        component.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), (string key) =>
        {
            if (key == SettingManager.LANGUAGE) write();
        });
    }
}
