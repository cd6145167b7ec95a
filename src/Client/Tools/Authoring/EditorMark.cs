using Base;
using Engine;

namespace Client;

/// <summary>
/// Base class for markers that show map authors the purpose of a position. Each type of marker has a template with its colour. The code
/// that adds a marker sets its details.
/// </summary>
public abstract class EditorMark : Component
{
    public Colour myColor = Colour.Parse("#00FF00");

    /// <summary>The purpose of the position.</summary>
    public string myName = "";

    public virtual string Meaning => myName;

    /// <summary>The colour of the marker, or null to use the colour of the previous drawing.</summary>
    public virtual Colour? DrawColour => myColor;

    protected override void WhenStarted()
    {
        if (DrawColour is { } colour) GizmosUtils.Colour = colour;
        Draw();
    }

    protected abstract void Draw();
}
