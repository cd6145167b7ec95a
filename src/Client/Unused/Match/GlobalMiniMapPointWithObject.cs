using Engine;

namespace Client;

/// <summary>Leads an object along that lies over the map, but isn't a part of it.</summary>
public sealed class GlobalMiniMapPointWithObject : GlobalMiniMapPoint
{
    public SceneObject MyObject;

    protected override void EachFrame() => MyObject.Position = MiniMapUI.Instance!.TransformWorldPosToMiniMapWorldPos(GetRealWorldPos());
}
