using Engine;

namespace Client;

/// <summary>
/// An element that lies over a button of the robot and says what it does. Pressing the one is pressing the other, and both are there at the
/// same times. It nods with the robot, but stays under the pointer whatever the robot does.
/// </summary>
public sealed class RobotSign : Component, INeedsArea
{
    /// <summary>So far it moves from its place.</summary>
    const float MaxNodDistance = 6;

    /// <summary>Seconds after which the key counts, too.</summary>
    const float KeyDelaySeconds = 0.35f;

    /// <summary>Fades with the robot's button.</summary>
    public Group myGroup;
    public Button myButton;

    /// <summary>
    /// Lets a key press the button, but only when no window has been open for a moment: whoever presses on through them starts nothing.
    /// </summary>
    public ButtonHotkey? myKey;

    bool pressed;
    float unblockedSeconds;
    RobotButton? target;

    public RobotCorner Corner { get; private set; }

    /// <summary>On a button that is there already the sign is seen at once; else it fades in with it.</summary>
    public void AttachTo(RobotButton button, RobotCorner corner)
    {
        (target, Corner) = (button, corner);
        myGroup.Opacity = button.Obj.Active ? 1 : 0;
        Place();
    }

    protected override void WhenCreated()
    {
        myButton.Clicked += () => target?.FireButtonClick();
        myButton.StateChanged += () =>
        {
            if (myButton.IsPressed == pressed) return;
            pressed = myButton.IsPressed;
            if (pressed) target?.TouchDown();
            else target?.TouchUp();
        };
    }

    protected override void LateFrame()
    {
        if (!target.IsAlive()) return;
        Place();
        myGroup.Target = target.Obj.Active;
        myGroup.Opacity = Math.Clamp(myGroup.Opacity + (target.Obj.Active ? 1 : -1) * Time.UnscaledDelta * 6, 0, 1);
        // What keeps the pointer away while something is awaited keeps the key away, too.
        unblockedSeconds = target.Obj.Active && !UserOperateBlockManager.Instance.Block ? unblockedSeconds + Time.UnscaledDelta : 0;
        myKey?.Enabled = unblockedSeconds > KeyDelaySeconds;
        if (myButton.Interactable != target.enableButton) myButton.Interactable = target.enableButton;
    }

    void Place()
    {
        if (Camera.Main == null) return;
        var rest = UIUtils.WorldToUIPos(target!.RestPosition);
        var away = UIUtils.WorldToUIPos(target.Obj.Position) - rest;
        Obj.Position = rest + away * Math.Min(1, MaxNodDistance / Math.Max(away.Length(), 1));
    }
}
