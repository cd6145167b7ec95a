using System.Globalization;
using Engine;

namespace Client;

/// <summary>A number with a slider and a text field that stay in sync.</summary>
public abstract class DebugValue : Component
{
    public Slider mySlider;
    public InputField myValue;

    protected float Current { get; private set; }

    /// <summary>Values at the two ends of the slider. Typed numbers may be outside this range.</summary>
    protected abstract (float Left, float Right) Range { get; }

    protected virtual string Format => "F0";

    /// <summary>Shows the initial value and starts to handle changes by the user.</summary>
    protected void Init(float value)
    {
        Current = value;
        ShowOnSlider();
        ShowInField();
        mySlider.Changed += HandleSliderChanged;
        myValue.Changed += HandleTextChanged;
    }

    protected virtual void Apply(float value) { }

    void HandleSliderChanged(float fraction)
    {
        var value = float.Lerp(Range.Left, Range.Right, fraction);
        if (Format == "F0") value = MathF.Truncate(value);
        if (value == Current) return;
        Current = value;
        Apply(value);
        ShowInField();
    }

    void HandleTextChanged(string text)
    {
        var style = Format == "F0" ? NumberStyles.Integer : NumberStyles.Float;
        if (!float.TryParse(text, style, CultureInfo.InvariantCulture, out var value)) return;
        if (!float.IsFinite(value) || value == Current) return;
        Current = value;
        Apply(value);
        ShowOnSlider();
    }

    void ShowOnSlider() => mySlider.SetQuietly(Math.Clamp((Current - Range.Left) / (Range.Right - Range.Left), 0, 1));
    void ShowInField() => myValue.SetQuietly(Current.ToString(Format, CultureInfo.InvariantCulture));
}
