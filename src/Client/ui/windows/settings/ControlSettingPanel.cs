using Engine;

namespace Client;

/// <summary>What the game does by itself in a match.</summary>
public sealed class ControlSettingPanel : Component
{
    public Toggle myAutoPickToggle, myAutoSwitchToggle, myThrowBtnToggle;

    protected override void WhenStarted()
    {
        var settings = MySettingManager.Instance;
        Bind(myAutoPickToggle, settings.AutoPick, on => settings.AutoPick = on);
        Bind(myAutoSwitchToggle, settings.AutoSwitch, on => settings.AutoSwitch = on);
        Bind(myThrowBtnToggle, settings.ThrowBtnEnable, on => settings.ThrowBtnEnable = on);
    }

    static void Bind(Toggle toggle, bool now, Action<bool> keep)
    {
        toggle.SetQuietly(now);
        toggle.Changed += keep;
    }
}
