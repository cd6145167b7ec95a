namespace Engine;

/// <summary>A switch that changes with each click. At most one toggle of a group is on.</summary>
public class Toggle : Control, IPointerClick, ISubmit
{
    const float SlideTime = 0.1f;

    bool isOn;
    ToggleGroup? group;

    /// <summary>Shown while the toggle is on.</summary>
    public SceneObject? OnMark;

    /// <summary>Shown while the toggle is off.</summary>
    public SceneObject? OffMark;

    /// <summary>Replaces the normal sprite while the toggle is on.</summary>
    public Sprite? OnFace;

    /// <summary>Slides from the left to the right end of its parent when the toggle is turned on.</summary>
    public SceneObject? Knob;

    /// <summary>The group in which at most one toggle can be on; null if the toggle is independent.</summary>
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

    /// <summary>
    /// Whether the toggle is on. Turning it on turns off the others in its group. All <see cref="Changed"/> events are raised before the
    /// setter returns.
    /// </summary>
    [Setting] public bool IsOn { get => isOn; set => Set(value, notify: true); }

    public event Action<bool>? Changed;

    /// <summary>Changes the toggle without raising <see cref="Changed"/>.</summary>
    public void SetQuietly(bool value) => Set(value, notify: false);

    public void PointerClicked(PointerEvent pointer)
    {
        if (pointer.Button == 0) Submitted();
    }

    public void Submitted()
    {
        if (IsUsable) IsOn = !isOn;
    }

    protected internal override void WhenEnabled()
    {
        group?.Add(this);
        if (Knob?.Area != null) SetKnob(isOn ? 1 : 0);
        base.WhenEnabled();
    }

    protected internal override void WhenDisabled()
    {
        group?.Remove(this);
        base.WhenDisabled();
    }

    void Set(bool value, bool notify)
    {
        if (isOn == value) return;
        if (!value && group is { MayBeOff: false } && group.IsOnlyOneOn(this)) return;
        isOn = value;
        Show();
        if (value) group?.TurnOthersOff(this, notify);
        if (notify) Changed?.Invoke(value);
    }

    protected override void Show()
    {
        OnMark?.Active = isOn;
        OffMark?.Active = !isOn;
        base.Show();
    }

    protected override Sprite? NormalFace => isOn && OnFace != null ? OnFace : base.NormalFace;

    protected internal override void LateFrame()
    {
        base.LateFrame();
        if (Knob?.Area is not { } knob) return;
        var (at, end) = (knob.AnchorMin.X, isOn ? 1f : 0);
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
