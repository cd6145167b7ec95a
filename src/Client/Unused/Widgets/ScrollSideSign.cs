using System.Numerics;
using Engine;

namespace Client;

public enum SSSide { Start, End }

/// <summary>Shows a sign at one end of a view while more lies that way.</summary>
public sealed class ScrollSideSign : Component
{
    /// <summary>So near to its end, in parts of the whole way, a view counts as being there.</summary>
    const float Near = 0.01f;

    public ScrollView myRect;
    public SSSide mySide;
    public SceneObject myContent;

    protected override void LateFrame() => HandleOnScroll(myRect.Position);

    /// <param name="position">From 0 at the lower left to 1 at the upper right.</param>
    public void HandleOnScroll(Vector2 position)
    {
        var room = myRect.Content.Area!.Size - myRect.Obj.Area!.Size;
        var hidden = myRect.Horizontal ? room.X : room.Y;
        // How much of the way lies before the view, from the left or from the top.
        var passed = myRect.Horizontal ? position.X : 1 - position.Y;
        myContent.Active = hidden > 0.5f && (mySide == SSSide.Start ? passed : 1 - passed) > Near;
    }
}
