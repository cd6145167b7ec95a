using Base;
using Engine;

namespace Client;

/// <summary>
/// The palette of a drawing. The pen uses the selected colour, which the player can replace by mixing a new one. The drawing previews the
/// new colour meanwhile, so events report each change and, at the end, whether the colour is kept.
/// </summary>
public sealed class ColorPicker : Component
{
    /// <summary>The palette of new drawings. A transparent colour erases.</summary>
    public List<Colour> myColors = [];
    public List<ColorSwatch> myColorUnits;
    public HSVColorSelector mySelector;
    public Button myOpenSelectorBtn;

    ColorSwatch mySelectedUnit = null!;

    public event Action<Colour>? OnColorChanged;

    /// <summary>Raised with the old colour and its replacement.</summary>
    public event Action<Colour, Colour>? OnColorReplace;
    public event Action? OnColorReplaceStart;

    /// <summary>Raised with true if the new colour is kept, and with false if the old one is restored.</summary>
    public event Action<bool>? OnColorReplaceEnd;

    /// <summary>The pen's colour. It doesn't change until a mixed colour is confirmed.</summary>
    public Colour CurrentColor { get; private set; }

    protected override void WhenCreated()
    {
        foreach (var unit in myColorUnits) unit.myBtn.Clicked += () => SelectObj(unit);
        myOpenSelectorBtn.Clicked += OpenSelector;
        mySelector.OnColorChanged += Replace;
        mySelector.OnClosed += Finish;
    }

    /// <param name="colours">The palette saved with a drawing, or null for a new one.</param>
    public void LoadColors(List<int>? colours)
    {
        mySelector.Obj.Active = false;
        for (var i = 0; i < myColorUnits.Count; i++)
        {
            var defaultColour = myColors.ElementAtOrDefault(i);
            // Saved palettes store the transparent colour as black, so restore it from the default palette.
            var isTransparent = defaultColour.A == 0 && colours?.ElementAtOrDefault(i) == 0;
            if (colours is not { Count: > 0 } || isTransparent) myColorUnits[i].Colour = defaultColour;
            else if (i < colours.Count) myColorUnits[i].Colour = TextureUtils.Int2Color(colours[i]);
        }
        SelectObj(myColorUnits[0]);
    }

    public List<int> GetColors() => [.. myColorUnits.Select(static unit => TextureUtils.Color2Int(unit.Colour))];

    /// <summary>Selects a colour. An open colour mixer keeps the colour that was mixed, and continues with the selected one.</summary>
    public void SelectObj(ColorSwatch unit)
    {
        var isMixing = mySelector.Obj.Active;
        EndMixing();
        mySelectedUnit = unit;
        foreach (var other in myColorUnits) other.SetSelected(other == unit);
        SetColour(unit.Colour);
        if (isMixing) OpenSelector();
    }

    /// <summary>Closes the colour mixer and keeps the new colour.</summary>
    public void EndMixing()
    {
        if (mySelector.Obj.Active) mySelector.Close(true);
    }

    void SetColour(Colour colour)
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
        var previous = mySelectedUnit.Colour;
        if (previous == colour) return;
        mySelectedUnit.Colour = colour;
        OnColorReplace?.Invoke(previous, colour);
    }

    void Finish(bool confirmed)
    {
        if (confirmed) SetColour(mySelectedUnit.Colour);
        else mySelectedUnit.Colour = CurrentColor;
        OnColorReplaceEnd?.Invoke(confirmed);
    }
}
