using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// A key cap that goes down with the real key. The template names the key as on an English keyboard; the label shows its character on the
/// player's own keyboard.
/// </summary>
public sealed class KeyCap : Component
{
    static readonly Vector3 pressedScale = new(0.86f, 0.86f, 1);

    string? lastLabel;
    Key key;
    bool isDown;

    public Image myFace;
    public Text myLetter;

    /// <summary>Shown only with the letter I.</summary>
    public SceneObject mySerifs;

    public Colour myDownColour = Colour.White;

    protected override void EachFrame()
    {
        if (lastLabel != myLetter.Content)
        {
            if (Enum.TryParse(myLetter.Content, out key) && key is >= Key.A and <= Key.Z) myLetter.Content = Input.GetKeyLabel(key);
            lastLabel = myLetter.Content;
            mySerifs.Active = lastLabel == "I";
        }
        if (Input.IsHeld(key) == isDown) return;
        isDown = !isDown;
        myFace.Colour = isDown ? myDownColour : Colour.White;
        Obj.LocalScale = isDown ? pressedScale : Vector3.One;
    }
}
