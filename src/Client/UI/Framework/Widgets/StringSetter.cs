using Base;
using Engine;

namespace Client;

/// <summary>Base class for displays that show a string.</summary>
public class StringSetter : Component
{
    public virtual void Set(string text) { }
    public virtual void SetColor(Colour colour) { }
}

/// <summary>Display that shows the string in the 3D world.</summary>
public sealed class Text3DSetter : StringSetter
{
    public WorldText myTextMesh;

    public override void Set(string text) => myTextMesh.Content = text;
    public override void SetColor(Colour colour) => myTextMesh.Colour = colour;
}
