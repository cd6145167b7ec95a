using Engine;

namespace Client;

/// <summary>Something that shows, or plays, what belongs to the player's language.</summary>
public abstract class MultiLanguageUI : Component
{
    protected virtual void Init() { }

    /// <summary>Takes over what the current language has.</summary>
    protected virtual void Refresh() { }

    protected override void WhenCreated()
    {
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnSettingChanged), SettingChangedHandler);
        Init();
    }

    /// <summary>
    /// The component that carries a language's version of something: on the template named for both. None where a language has none.
    /// </summary>
    protected static T? FindForLanguage<T>(string folder, string key) where T : class =>
        Templates.Find($"{folder}/{key}_{SettingManager.Instance.Language}")?.Get<T>();

    void SettingChangedHandler(string key)
    {
        if (key == SettingManager.LANGUAGE) Refresh();
    }
}
