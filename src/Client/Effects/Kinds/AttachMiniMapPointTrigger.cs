using Engine;

namespace Client;

/// <summary>Adds a point for the effect's source to the minimap.</summary>
public sealed class AttachMiniMapPointTrigger : BaseTrigger
{
    int? myPointIndex;

    /// <summary>A template that contains a <see cref="GlobalMiniMapPoint"/>.</summary>
    public SceneObject myPointPrefeb;

    /// <summary>Removes the point when the effect ends, rather than leaving that to other code.</summary>
    public bool RemovePointByEnd;

    /// <summary>Attaches the point to the object instead of its entity.</summary>
    public bool AttachToObject;

    public void OnTriggerStart()
    {
        if (!mySource.IsAlive()) EndAndDestroy();
        else if (GlobalMiniMapManager.Instance is { } map && mySource.Get<MyGameObject>() is { myEntity: { } entity })
            myPointIndex = AttachToObject ? map.AddPoint(myPointPrefeb, mySource) : map.AddPoint(myPointPrefeb, entity);
    }

    public void OnTriggerEnd()
    {
        if (RemovePointByEnd && myPointIndex is { } index) GlobalMiniMapManager.Instance?.RemovePoint(index);
    }
}
