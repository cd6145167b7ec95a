using Engine;

namespace Client;

/// <summary>Puts a point on the mini map for what the effect is for.</summary>
public sealed class AttachMiniMapPointTrigger : BaseTrigger
{
    int? myPointIndex;

    /// <summary>Carries a <see cref="GlobalMiniMapPoint"/>.</summary>
    public SceneObject myPointPrefeb;

    /// <summary>Takes the point away at the end, rather than leave that to others.</summary>
    public bool RemovePointByEnd;

    /// <summary>The point belongs to the object, not to the entity that it stands for.</summary>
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

/// <summary>A click on its element makes a red point come or go.</summary>
public sealed class RPClickTrigger : Component
{
    public RedPointTrigger myTrigger;
    public int myLevelLimit;
    public bool myClickValue = true;

    protected override void WhenStarted() => UGUIEventListener.Get(Obj).onClick += _ =>
    {
        if (MeManager.MainPlayer?.Level >= myLevelLimit) RedPointManager.Instance?.SetTrigger(myTrigger, myClickValue);
    };
}
