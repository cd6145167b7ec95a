using Common;
using Engine;

namespace Client;

/// <summary>Lets an event or a step of a guide go ahead only in some state of the player.</summary>
public abstract class UIGuideCondition : Component
{
    public bool myInverse;

    public bool Check => CheckImpl != myInverse;
    protected abstract bool CheckImpl { get; }
}

/// <summary>Whether the player has the medals for a chest.</summary>
public sealed class UIGuideConditionChestFull : UIGuideCondition
{
    protected override bool CheckImpl => MeManager.MainPlayer?.Medal >= Const.CHEST_NEED_MEDAL;
}

/// <summary>Whether the player may play the game that the robot's screen shows. Else its buttons are grey.</summary>
public sealed class UIGuideConditionGameOpen : UIGuideCondition
{
    protected override bool CheckImpl =>
        RobotLight.SelectedMode is { } mode && !FunctionLimitManager.Instance.IsGameLimit(MeManager.MainPlayer!, mode.ClassId);
}

/// <summary>Starts the steps of a guide when the interface has come to some state, or cancels them if its condition doesn't hold.</summary>
public abstract class UIGuideEvent : Component
{
    int myFireCount;

    public UIGuideCondition? myCondition;

    /// <summary>After how often it ends; 0 for never.</summary>
    public int myFireTimes;

    public event Action? OnFire, OnCancel;

    protected override void WhenStarted()
    {
        if (myCondition?.Check != false) StartImpl();
        else OnCancel?.Invoke();
    }

    protected abstract void StartImpl();

    /// <summary>What has just come is still being built.</summary>
    protected void FireNextFrame() => this.After(0, Fire);

    void Fire()
    {
        myFireCount++;
        if (myFireTimes > 0 && myFireCount >= myFireTimes) this.Destroy();
        OnFire?.Invoke();
    }
}

/// <summary>The lobby can be used.</summary>
public sealed class UIGuideLobbyReadyEvent : UIGuideEvent
{
    protected override void StartImpl()
    {
        if (LobbyUIRoot.Instance is not { } root) return;
        if (root.RootUIReady) FireNextFrame();
        else this.Listen(root, nameof(root.OnRootUIReady), FireNextFrame);
    }
}

/// <summary>A window lies on top; without a name: no window is open.</summary>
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
