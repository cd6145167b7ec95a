namespace Client;

public sealed partial class SettingManager
{
    /// <summary>Returns the default language, not the selected one.</summary>
    public string GetCurrentLange() => "zh_CN";
}

/// <summary>Settings that another program may write for the client.</summary>
public sealed class DefaultSettings
{
    public string language = "";
}
