using Base;
using Engine;

namespace Client;

/// <summary>
/// The colours of a drawing, of which the pen has one. That one can be mixed anew: the drawing follows while it is being mixed, so whoever
/// owns the drawing hears of each change, and in the end whether it stays.
/// </summary>
public sealed class ColorPicker : Component
{
    /// <summary>The colours of new drawings. A clear one rubs out.</summary>
    public List<Colour> myColors = [];
    public List<ColorSwatch> myColorUnits;
    public HSVColorSelector mySelector;
    public Button myOpenSelectorBtn;

    ColorSwatch mySelectedUnit = null!;

    public event Action<Colour>? OnColorChanged;

    /// <summary>Tells the colour that was, and the one that takes its place.</summary>
    public event Action<Colour, Colour>? OnColorReplace;
    public event Action? OnColorReplaceStart;

    /// <summary>Tells whether the new colour stays.</summary>
    public event Action<bool>? OnColorReplaceEnd;

    /// <summary>The pen's colour. It stays while another is being mixed.</summary>
    public Colour CurrentColor { get; private set; }

    protected override void WhenCreated()
    {
        foreach (var unit in myColorUnits) unit.myBtn.Clicked += () => SelectObj(unit);
        myOpenSelectorBtn.Clicked += OpenSelector;
        mySelector.OnColorChanged += Replace;
        mySelector.OnClosed += Finish;
    }

    /// <param name="colors">As they were kept with a drawing; none for those of a new one.</param>
    public void LoadColors(List<int>? colors)
    {
        mySelector.Obj.Active = false;
        for (var i = 0; i < myColorUnits.Count; i++)
        {
            var first = myColors.ElementAtOrDefault(i);
            // A clear one is kept as if it were black.
            var isClear = first.A == 0 && colors?.ElementAtOrDefault(i) == 0;
            if (colors is not { Count: > 0 } || isClear) myColorUnits[i].Color = first;
            else if (i < colors.Count) myColorUnits[i].Color = TextureUtils.Int2Color(colors[i]);
        }
        SelectObj(myColorUnits[0]);
    }

    public List<int> GetColors() => [.. myColorUnits.Select(static unit => TextureUtils.Color2Int(unit.Color))];

    public void SelectObj(ColorSwatch unit)
    {
        EndMixing();
        mySelectedUnit = unit;
        foreach (var other in myColorUnits) other.SetSelected(other == unit);
        Set(unit.Color);
    }

    /// <summary>Whoever goes on to something else keeps what he has mixed.</summary>
    public void EndMixing()
    {
        if (mySelector.Obj.Active) mySelector.Close(true);
    }

    void Set(Colour colour)
    {
        if (CurrentColor == colour) return;
        CurrentColor = colour;
        OnColorChanged?.Invoke(colour);
    }

    void OpenSelector()
    {
        if (CurrentColor.A == 0) return;
        mySelector.Show(CurrentColor);
        OnColorReplaceStart?.Invoke();
    }

    void Replace(Colour colour)
    {
        var before = mySelectedUnit.Color;
        if (before == colour) return;
        mySelectedUnit.Color = colour;
        OnColorReplace?.Invoke(before, colour);
    }

    void Finish(bool confirmed)
    {
        if (confirmed) Set(mySelectedUnit.Color);
        else mySelectedUnit.Color = CurrentColor;
        OnColorReplaceEnd?.Invoke(confirmed);
    }
}

/// <summary>A colour to choose.</summary>
public sealed class ColorSwatch : Component
{
    const float SelectedScale = 1.2f;

    public Button myBtn;
    public Image myColor;

    /// <summary>Shown round the chosen one.</summary>
    public SceneObject myFrame;

    public Colour Color { get => myColor.Colour; set => myColor.Colour = value; }

    /// <summary>The chosen one is larger and lies above the others.</summary>
    public void SetSelected(bool chosen)
    {
        myFrame.Active = chosen;
        Obj.LocalScale = new(chosen ? SelectedScale : 1);
        if (chosen) Obj.SiblingIndex = int.MaxValue;
    }
}
