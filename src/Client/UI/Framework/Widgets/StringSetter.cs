using Base;
using Engine;

namespace Client;

/// <summary>Shows whatever words or numbers it is given; how is a matter of its heirs.</summary>
public class StringSetter : Component
{
    public virtual void Set(string text) { }
    public virtual void SetColor(Colour colour) { }
}

/// <summary>Writes into the world.</summary>
public sealed class Text3DSetter : StringSetter
{
    public WorldText myTextMesh;

    public override void Set(string text) => myTextMesh.Content = text;
    public override void SetColor(Colour colour) => myTextMesh.Colour = colour;
}
