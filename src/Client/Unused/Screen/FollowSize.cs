using System.Numerics;
using Engine;

namespace Client;

/// <summary>Gives an element the width, the height or both of another element.</summary>
public sealed class FollowSize : Component, INeedsArea
{
    public SceneObject? myFollow;

    /// <summary>The name of a child to follow instead of the object itself.</summary>
    public string FollowObjectName = "";

    public Vector2 mySizeExtend;

    /// <summary>For width and height: 1 to follow, 0 to keep the element's own size.</summary>
    public Vector2 myShouldFollow = Vector2.One;

    Vector2 myOriginSize;

    protected override void WhenCreated() => myOriginSize = Obj.Area!.Size;

    protected override void EachFrame()
    {
        var target = (FollowObjectName == "" ? myFollow : myFollow?.Find(FollowObjectName)).OrNull();
        var area = Obj.Area!;
        var size = myOriginSize;
        if (target?.Area is { } followed)
            size = followed.Size * myShouldFollow + area.Size * (Vector2.One - myShouldFollow) + mySizeExtend;
        if (size != area.Size) (area.Width, area.Height) = (size.X, size.Y);
    }
}
