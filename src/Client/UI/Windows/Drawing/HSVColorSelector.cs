using Base;
using Engine;

namespace Client;

/// <summary>A colour mixer with sliders for hue, saturation and value.</summary>
public sealed class HSVColorSelector : Component
{
    static readonly Colour[] SEVENCOLOR =
        [new(1, 0, 0), new(1, 1, 0), new(0, 1, 0), new(0, 1, 1), new(0, 0, 1), new(1, 0, 1), new(1, 0, 0)];

    /// <summary>Gradients under the sliders that preview the colour at each position.</summary>
    public ColorTape myHTape, mySTape, myVTape;
    public Slider myHSlider, mySSlider, myVSlider;
    public Button myConfirmBtn, myCancelBtn;

    public event Action<Colour>? OnColorChanged;

    /// <summary>Raised with true if the player has confirmed the colour.</summary>
    public event Action<bool>? OnClosed;

    /// <summary>The hue in degrees. Both ends of the slider are red, so its maximum also counts as 0.</summary>
    public int GetH => myHSlider.Value == 1 ? 0 : (int)(myHSlider.Value * 360);

    /// <summary>The mixed colour, rounded as it would be in a saved palette.</summary>
    public Colour GetColor
    {
        get
        {
            var mixed = TextureUtils.Convert2RGB(GetH, mySSlider.Value, myVSlider.Value);
            return TextureUtils.Int2Color(TextureUtils.Color2Int(mixed));
        }
    }

    protected override void WhenCreated()
    {
        myHTape.Colours = SEVENCOLOR;
        foreach (var slider in new[] { myHSlider, mySSlider, myVSlider }) slider.Changed += _ =>
        {
            CalTapeColor();
            OnColorChanged?.Invoke(GetColor);
        };
        myConfirmBtn.Clicked += () => Close(true);
        myCancelBtn.Clicked += () => Close(false);
    }

    public void Show(Colour colour)
    {
        Obj.Active = true;
        var (h, s, v) = TextureUtils.Convert2HSV(colour);
        myHSlider.SetQuietly(h / 360f);
        mySSlider.SetQuietly(s);
        myVSlider.SetQuietly(v);
        CalTapeColor();
    }

    public void Close(bool confirmed)
    {
        Obj.Active = false;
        OnClosed?.Invoke(confirmed);
    }

    void CalTapeColor()
    {
        var (h, s, v) = (GetH, mySSlider.Value, myVSlider.Value);
        mySTape.Colours = [.. Enumerable.Range(0, 7).Select(i => TextureUtils.Convert2RGB(h, i / 7f, v))];
        myVTape.Colours = [.. Enumerable.Range(0, 7).Select(i => TextureUtils.Convert2RGB(h, s, i / 7f))];
    }
}
