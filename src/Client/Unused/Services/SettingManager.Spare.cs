namespace Client;

public sealed partial class SettingManager
{
    /// <summary>Returns the default language, not the selected one.</summary>
    public string GetCurrentLange() => "zh_CN";
}
