using Engine;

namespace Client;

/// <summary>Control settings for matches. They aren't saved.</summary>
public sealed class MySettingManager : Component
{
    public int JoyStickModeMaxValue = 1;

    /// <summary>If 1, the stick's base follows the finger, provided that the player has chosen the dynamic stick.</summary>
    public int myJoyStickMode;
    public bool myAutoPick, myAutoSwitch, myThrowBtnEnable;

    public static MySettingManager Instance { get; private set; } = null!;

    public event Action? OnJoyStickModeUpdated, OnAutoPickUpdated, OnAutoSwitchUpdated, OnThrowBtnUpdated;

    public int JoyStickMode { get => myJoyStickMode; set => Set(ref myJoyStickMode, value, OnJoyStickModeUpdated); }
    public bool AutoPick { get => myAutoPick; set => Set(ref myAutoPick, value, OnAutoPickUpdated); }
    public bool AutoSwitch { get => myAutoSwitch; set => Set(ref myAutoSwitch, value, OnAutoSwitchUpdated); }
    public bool ThrowBtnEnable { get => myThrowBtnEnable; set => Set(ref myThrowBtnEnable, value, OnThrowBtnUpdated); }

    protected override void WhenCreated() => Instance = this;

    static void Set<T>(ref T field, T value, Action? changed)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        changed?.Invoke();
    }
}
