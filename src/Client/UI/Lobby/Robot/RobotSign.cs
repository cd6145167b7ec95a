using Engine;

namespace Client;

/// <summary>
/// Label in front of one of the robot's buttons that says what the button does, and presses it when clicked. It is visible while the button
/// is active, and moves with the robot, but only so little that it stays under the pointer.
/// </summary>
public sealed class RobotSign : Component, INeedsArea
{
    /// <summary>Greatest distance between the sign and its rest position.</summary>
    const float MaxNodDistance = 6;

    /// <summary>Seconds until the key works as well.</summary>
    const float KeyDelaySeconds = 0.35f;

    /// <summary>Fades in and out with the robot's button.</summary>
    public Group myGroup;
    public Button myButton;

    /// <summary>
    /// Key that presses the button. It only works when no window has been open for a moment, so that a player who closes windows by key
    /// doesn't press the button by accident.
    /// </summary>
    public ButtonHotkey? myKey;

    bool isPressed;
    float unblockedSeconds;
    RobotButton? target;

    public RobotCorner Corner { get; private set; }

    /// <summary>Attaches the sign to a button. If the button is already active, the sign is shown without a fade.</summary>
    public void AttachTo(RobotButton button, RobotCorner corner)
    {
        (target, Corner) = (button, corner);
        myGroup.Opacity = button.Obj.Active ? 1 : 0;
        UpdatePosition();
    }

    protected override void WhenCreated()
    {
        myButton.Clicked += () => target?.FireButtonClick();
        myButton.StateChanged += () =>
        {
            if (myButton.IsPressed == isPressed) return;
            isPressed = myButton.IsPressed;
            if (isPressed) target?.TouchDown();
            else target?.TouchUp();
        };
    }

    protected override void LateFrame()
    {
        if (!target.IsAlive()) return;
        UpdatePosition();
        myGroup.Target = target.Obj.Active;
        myGroup.Opacity = Math.Clamp(myGroup.Opacity + (target.Obj.Active ? 1 : -1) * Time.UnscaledDelta * 6, 0, 1);
        // While the client waits for a server, pointers are blocked, so the key must be blocked too.
        unblockedSeconds = target.Obj.Active && !UserOperateBlockManager.Instance.Block ? unblockedSeconds + Time.UnscaledDelta : 0;
        myKey?.Enabled = unblockedSeconds > KeyDelaySeconds;
        if (myButton.Interactable != target.enableButton) myButton.Interactable = target.enableButton;
    }

    void UpdatePosition()
    {
        if (Camera.Main == null) return;
        var restPosition = UIUtils.WorldToUIPos(target!.RestPosition);
        var offset = UIUtils.WorldToUIPos(target.Obj.Position) - restPosition;
        Obj.Position = restPosition + offset * Math.Min(1, MaxNodDistance / Math.Max(offset.Length(), 1));
    }
}
