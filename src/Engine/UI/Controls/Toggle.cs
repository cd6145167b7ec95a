namespace Engine;

/// <summary>Is on or off and changes with each click. In a group one at most is on.</summary>
public class Toggle : Control, IPointerClick, ISubmit
{
    const float SlideTime = 0.1f;

    bool on;
    ToggleGroup? group;

    /// <summary>Shown while the toggle is on.</summary>
    public SceneObject? OnMark;

    /// <summary>Shown while the toggle is off.</summary>
    public SceneObject? OffMark;

    /// <summary>Takes the place of the picture while the toggle is on.</summary>
    public Sprite? OnFace;

    /// <summary>Slides from the left end of what holds it to the right one when the toggle is turned on.</summary>
    public SceneObject? Knob;

    /// <summary>The toggles that share one choice.</summary>
    [Setting]
    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Remove(this);
            group = value;
            if (this.Obj is { ActiveInTree: true }) group?.Add(this);
        }
    }

    /// <summary>Whether it is on. A change turns the others of the group off and tells all of them within the call.</summary>
    [Setting] public bool IsOn { get => on; set => Set(value, tell: true); }

    public event Action<bool>? Changed;

    /// <summary>Changes the toggle without telling anybody.</summary>
    public void SetQuietly(bool value) => Set(value, tell: false);

    public void PointerClicked(PointerEvent pointer)
    {
        if (pointer.Button == 0) Submitted();
    }

    public void Submitted()
    {
        if (IsUsable) IsOn = !on;
    }

    protected internal override void WhenEnabled()
    {
        group?.Add(this);
        if (Knob?.Area != null) SetKnob(on ? 1 : 0);
        base.WhenEnabled();
    }

    protected internal override void WhenDisabled()
    {
        group?.Remove(this);
        base.WhenDisabled();
    }

    void Set(bool value, bool tell)
    {
        if (on == value) return;
        if (!value && group is { MayBeOff: false } && group.IsOnlyOneOn(this)) return;
        on = value;
        Show();
        if (value) group?.TurnOthersOff(this, tell);
        if (tell) Changed?.Invoke(value);
    }

    protected override void Show()
    {
        OnMark?.Active = on;
        OffMark?.Active = !on;
        base.Show();
    }

    protected override Sprite? NormalFace => on && OnFace != null ? OnFace : base.NormalFace;

    protected internal override void LateFrame()
    {
        base.LateFrame();
        if (Knob?.Area is not { } knob) return;
        var (at, end) = (knob.AnchorMin.X, on ? 1f : 0);
        var step = Time.UnscaledDelta / SlideTime;
        if (at != end) SetKnob(at + Math.Clamp(end - at, -step, step));
    }

    void SetKnob(float at)
    {
        var knob = Knob!.Area!;
        knob.AnchorMin = knob.AnchorMin with { X = at };
        knob.AnchorMax = knob.AnchorMax with { X = at };
    }
}
