using Engine;

namespace Client;

public static class JoystickType
{
    public const int FIXED = 0, DYNAMIC = 1;
}

/// <summary>The player's settings, which are saved in the preferences.</summary>
public sealed partial class SettingManager
{
    public const string
        SOUND = "sound", MUSIC = "music", LANGUAGE = "language", SERVER = "server", ADDRESS = "address", QUALITY = "quality",
        JOYSTICK = "joystick";

    readonly Dictionary<string, object> defaults = new()
    {
        [SOUND] = 0.5f, [MUSIC] = 0.5f, [LANGUAGE] = "zh_CN", [SERVER] = -1, [ADDRESS] = "", [QUALITY] = 1, [JOYSTICK] = JoystickType.FIXED,
    };

    public static SettingManager Instance { get; } = new();

    /// <summary>Raised with the key of a setting that has changed.</summary>
    public event Action<string>? OnSettingChanged;

    public event Action? OnQualityChanged;

    /// <summary>Whether to show information for developers.</summary>
    public bool IsDebug { get; set; }

    public float Sound { get => GetValue<float>(SOUND); set => SetValue(SOUND, value); }
    public float Music { get => GetValue<float>(MUSIC); set => SetValue(MUSIC, value); }
    public string Language { get => GetValue<string>(LANGUAGE); set => SetValue(LANGUAGE, value); }

    /// <summary>The id of the server selected from the list, or -1 if there is none.</summary>
    public int Server { get => GetValue<int>(SERVER); set => SetValue(SERVER, value); }

    /// <summary>The address that the player has entered, or "" if the selected server is in the list.</summary>
    public string Address { get => GetValue<string>(ADDRESS); set => SetValue(ADDRESS, value); }

    public int Joystick { get => GetValue<int>(JOYSTICK); set => SetValue(JOYSTICK, value); }

    public int QualityLevel
    {
        get => GetValue<int>(QUALITY);
        set
        {
            SetValue(QUALITY, value);
            OnQualityChanged?.Invoke();
        }
    }

    /// <summary>Returns the player's value for a setting, or its default. Supports float, int, bool and string.</summary>
    public T GetValue<T>(string key) where T : notnull
    {
        var store = Preferences.Current;
        if (!store.Has(key)) return (T)defaults[key];
        return default(T) switch
        {
            float => (T)(object)store.Get(key, 0f),
            int => (T)(object)store.Get(key, 0),
            bool => (T)(object)(store.Get(key, 0) == 1),
            _ when typeof(T) == typeof(string) => (T)(object)store.Get(key, ""),
            _ => throw Unsupported<T>(),
        };
    }

    public void SetValue<T>(string key, T value) where T : notnull
    {
        if (GetValue<T>(key).Equals(value)) return;
        switch (value)
        {
            case float number: Preferences.Current.Set(key, number); break;
            case int number: Preferences.Current.Set(key, number); break;
            case bool isOn: Preferences.Current.Set(key, isOn ? 1 : 0); break;
            case string text: Preferences.Current.Set(key, text); break;
            default: throw Unsupported<T>();
        }
        OnSettingChanged?.Invoke(key);
    }

    static NotSupportedException Unsupported<T>() => new($"type is not support:{typeof(T).Name}");
}
