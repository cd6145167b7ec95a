using System.Numerics;

namespace Engine;

/// <summary>
/// Selects a number by dragging a knob along a track. Without a knob, and with images that pointers can't hit, it is a progress bar.
/// </summary>
public class Slider : Control, IDrag, IMove
{
    float value;

    public float Min, Max = 1;
    public bool WholeNumbers;

    /// <summary>The part of the track up to the value.</summary>
    public SceneObject? Filled;
    public SceneObject? Knob;

    /// <summary>Shown around the knob while it is held or has the focus.</summary>
    public SceneObject? Halo;

    [Setting] public float Value { get => value; set => Set(value, notify: true); }

    /// <summary>The value as a fraction of the range from <see cref="Min"/> to <see cref="Max"/>.</summary>
    public float Fraction
    {
        get => Max > Min ? (value - Min) / (Max - Min) : 0;
        set => Value = Min + (Max - Min) * value;
    }

    internal override bool TakesKeys => IsUsable && Halo != null;

    public event Action<float>? Changed;

    public void SetQuietly(float value) => Set(value, notify: false);

    void Set(float newValue, bool notify)
    {
        newValue = Math.Clamp(WholeNumbers ? MathF.Round(newValue) : newValue, Min, Math.Max(Min, Max));
        if (newValue == value) return;
        value = newValue;
        Show();
        if (notify) Changed?.Invoke(value);
    }

    public override void PointerPressed(PointerEvent pointer)
    {
        base.PointerPressed(pointer);
        if (IsPressed) Follow(pointer);
    }

    public void Dragged(PointerEvent pointer)
    {
        if (IsPressed) Follow(pointer);
    }

    public void Moved(Vector2 direction)
    {
        if (IsUsable) Value += direction.X * (WholeNumbers ? 1 : (Max - Min) / 20);
    }

    void Follow(PointerEvent pointer)
    {
        var track = Knob?.Parent ?? Obj;
        var point = track.ToLocal(Canvas.ToWorld(pointer.Position));
        var rect = track.Area!.Rect;
        if (rect.Width > 0) Fraction = (point.X - rect.X) / rect.Width;
    }

    protected override void Show()
    {
        if (Filled?.Area is { } filled) filled.AnchorMax = new(Fraction, filled.AnchorMax.Y);
        if (Knob?.Area is { } knob)
        {
            knob.AnchorMin = new(Fraction, knob.AnchorMin.Y);
            knob.AnchorMax = new(Fraction, knob.AnchorMax.Y);
        }
        Halo?.Active = IsPressed || Focus.Current == Obj;
        base.Show();
    }
}
