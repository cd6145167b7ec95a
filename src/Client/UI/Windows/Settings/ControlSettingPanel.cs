using Engine;

namespace Client;

/// <summary>Settings for what the game does automatically in a match.</summary>
public sealed class ControlSettingPanel : Component
{
    public Toggle myAutoSwitchToggle, myThrowBtnToggle;

    /// <summary>Null, because toys currently always pick up the weapons that they run over.</summary>
    public Toggle? myAutoPickToggle;

    protected override void WhenStarted()
    {
        var settings = MySettingManager.Instance;
        if (myAutoPickToggle != null) Bind(myAutoPickToggle, settings.AutoPick, on => settings.AutoPick = on);
        Bind(myAutoSwitchToggle, settings.AutoSwitch, on => settings.AutoSwitch = on);
        Bind(myThrowBtnToggle, settings.ThrowBtnEnable, on => settings.ThrowBtnEnable = on);
    }

    static void Bind(Toggle toggle, bool value, Action<bool> save)
    {
        toggle.SetQuietly(value);
        toggle.Changed += save;
    }
}
