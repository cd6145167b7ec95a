using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>Shows which keys do what, unless the player uses a touch screen.</summary>
public sealed class KeyHints : Component
{
    public SceneObject myContent;

    protected override void EachFrame()
    {
        if (myContent.Active == Input.LastInputWasTouch) myContent.Active = !Input.LastInputWasTouch;
    }
}

/// <summary>Fades out the keys for walking once the player walks, by these keys or with the joystick in the same corner.</summary>
public sealed class WalkingKeys : Component
{
    const float FadeSeconds = 0.5f;

    public Group myGroup;
    public JoyStick myStick;

    protected override void EachFrame()
    {
        var isFading = myGroup.Opacity < 1 || myStick.myDown || MyControlManager.Instance?.IsMovingByKeys == true;
        if (isFading) myGroup.Opacity = MathF.Max(0, myGroup.Opacity - Time.Delta / FadeSeconds);
    }
}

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
    public Colour myDownColour = Colour.White;

    protected override void EachFrame()
    {
        if (lastLabel != myLetter.Content)
        {
            if (Enum.TryParse(myLetter.Content, out key) && key is >= Key.A and <= Key.Z) myLetter.Content = Input.GetKeyLabel(key);
            lastLabel = myLetter.Content;
        }
        if (Input.IsHeld(key) == isDown) return;
        isDown = !isDown;
        myFace.Colour = isDown ? myDownColour : Colour.White;
        Obj.LocalScale = isDown ? pressedScale : Vector3.One;
    }
}
