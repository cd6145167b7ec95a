using Common;
using Engine;

namespace Client;

/// <summary>Base class for conditions on the player's state, which events and steps of a guide can depend on.</summary>
public abstract class UIGuideCondition : Component
{
    public bool myInverse;

    public bool Check => CheckImpl != myInverse;
    protected abstract bool CheckImpl { get; }
}

/// <summary>Condition that the player has enough medals for a chest.</summary>
public sealed class UIGuideConditionChestFull : UIGuideCondition
{
    protected override bool CheckImpl => MeManager.MainPlayer?.Medal >= Const.CHEST_NEED_MEDAL;
}

/// <summary>Condition that the player has unlocked the game mode on the robot's screen. Otherwise the robot's buttons are grey.</summary>
public sealed class UIGuideConditionGameOpen : UIGuideCondition
{
    protected override bool CheckImpl =>
        RobotLight.SelectedMode is { } mode && !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);
}

/// <summary>
/// Base class for events that run the steps of a guide when the interface reaches a certain state. If a condition isn't met, they cancel
/// the steps instead.
/// </summary>
public abstract class UIGuideEvent : Component
{
    int myFireCount;

    public UIGuideCondition? myCondition;

    /// <summary>How many times the event can fire; 0 for no limit.</summary>
    public int myFireTimes;

    public event Action? OnFire, OnCancel;

    protected override void WhenStarted()
    {
        if (myCondition?.Check != false) StartImpl();
        else OnCancel?.Invoke();
    }

    protected abstract void StartImpl();

    /// <summary>Fires in the next frame, because elements that have just appeared may not be fully set up yet.</summary>
    protected void FireNextFrame() => this.After(0, Fire);

    void Fire()
    {
        myFireCount++;
        if (myFireTimes > 0 && myFireCount >= myFireTimes) this.Destroy();
        OnFire?.Invoke();
    }
}

/// <summary>Event that fires when the lobby is ready.</summary>
public sealed class UIGuideLobbyReadyEvent : UIGuideEvent
{
    protected override void StartImpl()
    {
        if (LobbyUIRoot.Instance is not { } root) return;
        if (root.RootUIReady) FireNextFrame();
        else this.Listen(root, nameof(root.OnRootUIReady), FireNextFrame);
    }
}

/// <summary>Event that fires when a window is the topmost one or, without a name, when no window is open.</summary>
public sealed class UIGuideWindowEvent : UIGuideEvent
{
    [Window] public string myWindowName = "";

    protected override void StartImpl()
    {
        this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), CheckTopWindow);
        CheckTopWindow();
    }

    void CheckTopWindow()
    {
        if ((WindowManager.Instance.GetTopWindow()?.Obj.Name ?? "") == myWindowName) FireNextFrame();
    }
}
