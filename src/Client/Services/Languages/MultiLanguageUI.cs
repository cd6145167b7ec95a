using Engine;

namespace Client;

/// <summary>Base class for components whose content depends on the player's language.</summary>
public abstract class MultiLanguageUI : Component
{
    protected virtual void Init() { }

    /// <summary>Applies the content for the current language.</summary>
    protected virtual void Refresh() { }

    protected override void WhenCreated()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        Init();
    }

    /// <summary>
    /// Returns a component of the template for the current language, or null if there is none. The template is named after the key and the
    /// language.
    /// </summary>
    protected static T? FindForLanguage<T>(string folder, string key) where T : class =>
        Templates.Find($"{folder}/{key}_{SettingManager.Instance.Language}")?.Get<T>();

    void SettingChangedHandler(string key)
    {
        if (key == SettingManager.LANGUAGE) Refresh();
    }
}
