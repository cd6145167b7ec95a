using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Makes an element as large as its content plus a margin. Waits for a frame, because the content has no size until then.
/// </summary>
public sealed class FitSize : Component, INeedsArea
{
    public ContentSizeImmediate myContentSize;
    public Vector2 myExtend, myMinSize;

    protected override void WhenEnabled() => Run(Fit());

    IEnumerator Fit()
    {
        yield return null;
        var size = Vector2.Max(myMinSize, myContentSize.GetPreferredSize() + myExtend);
        (Obj.Area!.Width, Obj.Area.Height) = (size.X, size.Y);
    }
}
