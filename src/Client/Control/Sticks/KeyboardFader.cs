using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Lets the stick pale to a hint when the player walks by keys, so that the corner is free to look at. The pointer over it brings it back.
/// </summary>
public sealed class KeyboardFader : Component
{
    /// <summary>Seconds.</summary>
    const float FadeSeconds = 0.3f;

    bool isFaded;

    public Group myGroup;
    public SceneObject myStick;
    public float myOpacity = 0.25f;

    /// <summary>Whether something else lies in its corner. It still steers then.</summary>
    public bool IsCovered { get; set; }

    protected override void EachFrame()
    {
        if (IsHovered) isFaded = false;
        else if (MyControlManager.Instance?.IsMovingByKeys == true) isFaded = true;
        var wanted = isFaded ? myOpacity : 1;
        if (IsCovered) wanted = 0;
        var missing = wanted - myGroup.Opacity;
        if (missing != 0) myGroup.Opacity += Math.Clamp(missing, -Time.Delta / FadeSeconds, Time.Delta / FadeSeconds);
    }

    bool IsHovered => Vector2.Distance(Input.PointerPosition, Canvas.ToScreen(myStick.Position)) < myStick.Area!.Size.X / 2;
}
