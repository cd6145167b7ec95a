using System.Numerics;
using Engine;

namespace Client;

public enum SSSide { Start, End }

/// <summary>Shows an object at one end of a scroll view while there is more content beyond that end.</summary>
public sealed class ScrollSideSign : Component
{
    /// <summary>The fraction of the scroll range within which a view counts as being at its end.</summary>
    const float EndThreshold = 0.01f;

    public ScrollView myRect;
    public SSSide mySide;
    public SceneObject myContent;

    protected override void LateFrame() => HandleOnScroll(myRect.Position);

    /// <param name="position">From 0 at the lower left to 1 at the upper right.</param>
    public void HandleOnScroll(Vector2 position)
    {
        var scrollRange = myRect.Content.Area!.Size - myRect.Obj.Area!.Size;
        var hiddenLength = myRect.Horizontal ? scrollRange.X : scrollRange.Y;
        // The fraction of the scroll range that lies before the view, from the left or from the top.
        var scrolledFraction = myRect.Horizontal ? position.X : 1 - position.Y;
        myContent.Active = hiddenLength > 0.5f && (mySide == SSSide.Start ? scrolledFraction : 1 - scrolledFraction) > EndThreshold;
    }
}
