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
