using Base;
using Engine;

namespace Client;

/// <summary>Fires when the attack button has been released a number of times, and at every release after that.</summary>
public sealed class WaitAttackButtonClickEvent : GuideEventBase
{
    int myClickCount;

    public int ClickCount;

    protected override void StartImpl()
    {
        if (MyControlManager.Instance is { } control) this.Listen(control, nameof(control.OnBtnBUp), () =>
        {
            myClickCount++;
            if (myClickCount >= ClickCount) Fire();
        });
    }
}

/// <summary>Fires when the throw button is released. Until then, the attack, throw and weapon buttons have no effect.</summary>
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
            if (MeManager.MainCharacter != null) MeManager.Instance.DoThrowBtnUp(control.GetCurRotation(), false, canceled);
            Fire();
        });
    }
}

/// <summary>Fires when the player throws towards a target. Throws in other directions are cancelled.</summary>
public sealed class ControlThrowEvent : GuideEventBase
{
    public string mySourcePath = "", myTargetPath = "";

    /// <summary>The maximum deviation from the direction of the target, in degrees.</summary>
    public float myAngleRange;

    bool canThrow;

    protected override void StartImpl()
    {
        if (SkillPanel.Instance is not { } panel) return;
        if (GuideManager.Find(mySourcePath) is not { } source || GuideManager.Find(myTargetPath) is not { } target) return;
        var targetYaw = Space.Yaw((target.Position - source.Position) with { Y = 0 });
        ShowCancelMark(true);
        this.Listen(panel, nameof(panel.OnBtnADown), () => SetCancelled(panel, true));
        this.Listen(panel, nameof(panel.OnBtnAMove), (SceneObject _, PointerEvent pointer) =>
        {
            var aimYaw = Space.Yaw(Space.ToDirection(MyControlManager.Instance!.GetCurRotation(pointer, true)));
            canThrow = MathF.Abs(Space.DeltaAngle(targetYaw, aimYaw)) <= myAngleRange;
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

    static void SetCancelled(SkillPanel panel, bool cancelled)
    {
        panel.mySkillCanceled = cancelled;
        ShowCancelMark(cancelled);
    }

    static void ShowCancelMark(bool cancelled)
    {
        if (IndicateManager.Instance is { } marks) marks.myAlwaysShowCancel = cancelled;
    }

    protected override void WhenDestroyed() => ShowCancelMark(false);
}

/// <summary>Fires when the attack button is pressed. After the first release, it stops listening.</summary>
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
