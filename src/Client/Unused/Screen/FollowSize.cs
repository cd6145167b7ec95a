using System.Numerics;
using Engine;

namespace Client;

/// <summary>Keeps an element as large as another, in the directions that it should follow.</summary>
public sealed class FollowSize : Component, INeedsArea
{
    public SceneObject? myFollow;

    /// <summary>Follows the child of that name in place of the object itself.</summary>
    public string FollowObjectName = "";

    public Vector2 mySizeExtend;

    /// <summary>1 follows, 0 keeps the size, each way.</summary>
    public Vector2 myShouldFollow = Vector2.One;

    Vector2 myOriginSize;

    protected override void WhenCreated() => myOriginSize = Obj.Area!.Size;

    protected override void EachFrame()
    {
        var target = (FollowObjectName == "" ? myFollow : myFollow?.Find(FollowObjectName)).OrNull();
        var own = Obj.Area!;
        var size = myOriginSize;
        if (target?.Area is { } followed)
            size = followed.Size * myShouldFollow + own.Size * (Vector2.One - myShouldFollow) + mySizeExtend;
        if (size != own.Size) (own.Width, own.Height) = (size.X, size.Y);
    }
}
