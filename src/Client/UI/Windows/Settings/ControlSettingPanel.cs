using Engine;

namespace Client;

/// <summary>What the game does by itself in a match.</summary>
public sealed class ControlSettingPanel : Component
{
    public Toggle myAutoSwitchToggle, myThrowBtnToggle;

    /// <summary>Absent as long as toys take up every weapon that they run over.</summary>
    public Toggle? myAutoPickToggle;

    protected override void WhenStarted()
    {
        var settings = MySettingManager.Instance;
        if (myAutoPickToggle != null) Bind(myAutoPickToggle, settings.AutoPick, on => settings.AutoPick = on);
        Bind(myAutoSwitchToggle, settings.AutoSwitch, on => settings.AutoSwitch = on);
        Bind(myThrowBtnToggle, settings.ThrowBtnEnable, on => settings.ThrowBtnEnable = on);
    }

    static void Bind(Toggle toggle, bool now, Action<bool> keep)
    {
        toggle.SetQuietly(now);
        toggle.Changed += keep;
    }
}
