using Engine;

namespace Client;

/// <summary>Moves an object that lies over the mini map but isn't part of it.</summary>
public sealed class GlobalMiniMapPointWithObject : GlobalMiniMapPoint
{
    public SceneObject MyObject;

    protected override void EachFrame() => MyObject.Position = MiniMapUI.Instance!.TransformWorldPosToMiniMapWorldPos(GetRealWorldPos());
}
