using Base;
using Engine;

namespace Client;

/// <summary>A colour in the palette.</summary>
public sealed class ColorSwatch : Component
{
    const float SelectedScale = 1.2f;

    public Button myBtn;
    public Image myColor;

    /// <summary>A frame that is shown while the colour is selected.</summary>
    public SceneObject myFrame;

    public Colour Colour { get => myColor.Colour; set => myColor.Colour = value; }

    /// <summary>Enlarges the colour while it is selected, and draws it above the others.</summary>
    public void SetSelected(bool selected)
    {
        myFrame.Active = selected;
        Obj.LocalScale = new(selected ? SelectedScale : 1);
        if (selected) Obj.SiblingIndex = int.MaxValue;
    }
}
