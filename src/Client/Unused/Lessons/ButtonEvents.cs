/*
 * Turns button input into steps of a lesson. In each class StartImpl subscribes by event name to
 * the control manager or the skill panel, and a handler calls Fire once its condition holds. If
 * that singleton is missing at the start, nothing is subscribed. Two of the classes also change
 * how the controls behave while they wait, and put that back in their handlers or on destruction.
 */
using Base;
using Engine;

namespace Client;

/// <summary>The attack button has been released so many times, and each time after that.</summary>
public sealed class WaitAttackButtonClickEvent : GuideEventBase
{
    int myClickCount;

    public int ClickCount;

    protected override void StartImpl()
    {
        if (MyControlManager.Instance is { } control) this.Listen(control, nameof(control.OnBtnBUp), () =>
        {
            myClickCount++;
            // With ClickCount 3, releases 1 and 2 only count, while 3, 4 and so on fire. With 0 or
            // 1 the first release already fires.
            if (myClickCount >= ClickCount) Fire();
        });
    }
}

/// <summary>The button of throwing and lifting is released. Until then no button does anything.</summary>
public sealed class ControlPickEvent : GuideEventBase
{
    protected override void StartImpl()
    {
        if (MyControlManager.Instance is not { } control) return;
        control.RemoveBtnEvent();
        this.Listen(control, nameof(control.OnBtnAUp), (PointerEvent? _, bool canceled) =>
        {
            control.AddBtnEvent();
            this.StopListening(control);
            // The usual button handling was off until this release, so the throw is carried out
            // here, with the player's own cancellation passed on.
            if (MeManager.MainCharacter != null) MeManager.Instance.DoThrowBtnUp(control.GetCurRotation(), false, canceled);
            Fire();
        });
    }
}

/// <summary>The player throws towards a target. Whatever he aims at else is cancelled.</summary>
public sealed class ControlThrowEvent : GuideEventBase
{
    public string mySourcePath = "", myTargetPath = "";

    /// <summary>How many degrees he may be off.</summary>
    public float myAngleRange;

    bool canThrow;

    protected override void StartImpl()
    {
        if (SkillPanel.Instance is not { } panel) return;
        if (GuideManager.Find(mySourcePath) is not { } source || GuideManager.Find(myTargetPath) is not { } target) return;
        // Height is dropped, so only the horizontal direction from source to target counts.
        var wanted = Space.Yaw((target.Position - source.Position) with { Y = 0 });
        ShowCancelMark(true);
        // Each press starts out refused. Only a move can set canThrow, so a release without aiming
        // is ignored.
        this.Listen(panel, nameof(panel.OnBtnADown), () => SetCancelled(panel, true));
        this.Listen(panel, nameof(panel.OnBtnAMove), (SceneObject _, PointerEvent pointer) =>
        {
            var aimed = Space.Yaw(Space.ToDirection(MyControlManager.Instance!.GetCurRotation(pointer, true)));
            // With a range of 15, a turn of -10 passes and one of 20 is refused.
            canThrow = MathF.Abs(Space.Turn(wanted, aimed)) <= myAngleRange;
            SetCancelled(panel, !canThrow);
        });
        this.Listen(panel, nameof(panel.OnBtnAUp), () =>
        {
            if (!canThrow) return;
            SetCancelled(panel, false);
            this.StopListening(panel);
            Fire();
        });
    }

    static void SetCancelled(SkillPanel panel, bool refused)
    {
        panel.mySkillCanceled = refused;
        ShowCancelMark(refused);
    }

    static void ShowCancelMark(bool refused)
    {
        if (IndicateManager.Instance is { } marks) marks.myAlwaysShowCancel = refused;
    }

    /// <summary>
    /// The mark belongs to the shared IndicateManager, so it would stay on if this event went away
    /// before a valid throw.
    /// </summary>
    protected override void WhenDestroyed() => ShowCancelMark(false);
}

/// <summary>The attack button is pressed, until it has been released once.</summary>
public sealed class LongAttackEvent : GuideEventBase
{
    public string mySourcePath = "", myTargetPath = "";

    protected override void StartImpl()
    {
        if (MyControlManager.Instance is not { } control) return;
        this.Listen(control, nameof(control.OnBtnBDown), Fire);
        this.Listen(control, nameof(control.OnBtnBUp), () => this.StopListening(control));
    }
}
