using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Lets the stick pale to a hint when the player walks by keys, so that the corner is free to look at. The pointer over it brings it back.
/// </summary>
public sealed class PalesWithKeys : Component
{
    /// <summary>Seconds.</summary>
    const float Fading = 0.3f;

    bool isPale;

    public Group myGroup;
    public SceneObject myStick;
    public float myOpacity = 0.25f;

    /// <summary>Whether something else lies in its corner. It still steers then.</summary>
    public bool IsCovered { get; set; }

    protected override void EachFrame()
    {
        if (IsPointedAt) isPale = false;
        else if (MyControlManager.Instance?.WalksByKeys == true) isPale = true;
        var wanted = isPale ? myOpacity : 1;
        if (IsCovered) wanted = 0;
        var missing = wanted - myGroup.Opacity;
        if (missing != 0) myGroup.Opacity += Math.Clamp(missing, -Time.Delta / Fading, Time.Delta / Fading);
    }

    bool IsPointedAt => Vector2.Distance(Input.Pointer, Canvas.ToScreen(myStick.Position)) < myStick.Area!.Size.X / 2;
}
