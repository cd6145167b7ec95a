using Engine;

namespace Client;

/// <summary>Shows an element on the screen, to the player whose own character the effect is for.</summary>
public sealed class ShowUITrigger : BaseTrigger
{
    SceneObject? myUI;

    public SceneObject myUIPrefab;

    /// <summary>The name of the element below which it hangs.</summary>
    public string myParent = "";

    public void OnTriggerStart()
    {
        if (mySourceCharacter.IsAlive() && mySourceCharacter == MeManager.MainCharacter && Scenes.Find(myParent) is { } parent) myUI = myUIPrefab.Copy(parent);
        else EndAndDestroy();
    }

    public void OnTriggerEnd() => myUI?.Destroy();
}

/// <summary>Hangs an element over an object of the match.</summary>
public sealed class AttachUITrigger : BaseTrigger
{
    SceneObject? myUIObj;

    /// <summary>Carries an <see cref="AttachToObjUI"/>.</summary>
    public SceneObject myUIPrefab;

    /// <summary>Over the one at whom the effect is aimed, rather than over him whom it is for.</summary>
    public bool myAttachToTarget;

    protected override void WhenStarted()
    {
        if (GameUIRoot.Instance?.myAttachSlot is not { } slot) return;
        myUIObj = UIUtils.Instantiate(myUIPrefab, slot);
        myUIObj.Get<AttachToObjUI>()!.myAttachObject = myAttachToTarget ? myTarget : mySource;
    }

    protected override void EachFrame()
    {
        if (!mySource.IsAlive()) EndAndDestroy();
    }

    public void OnTriggerEnd() => myUIObj?.Destroy();
}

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

/// <summary>Takes the point of what the effect is for from the mini map.</summary>
public sealed class RemoveMiniMapPointTrigger : BaseTrigger
{
    /// <summary>The point belongs to the object, not to the entity that it stands for.</summary>
    public bool AttachToObject;

    public void OnTriggerStart()
    {
        if (!mySource.IsAlive()) EndAndDestroy();
        else if (GlobalMiniMapManager.Instance is { } map && mySource.Get<MyGameObject>() is { myEntity: { } entity })
        {
            if (AttachToObject) map.RemovePoint(mySource);
            else map.RemovePoint(entity);
        }
    }
}

/// <summary>Shows the words that the effect was given.</summary>
public sealed class SetStringTrigger : BaseTrigger
{
    /// <summary>Carries a <see cref="StringSetter"/>.</summary>
    public SceneObject? myPrefab;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive() || myPrefab == null)
        {
            EndAndDestroy();
            return;
        }
        var setter = myPrefab.Copy(Obj).GetBelow<StringSetter>();
        if (myParam?.GetValueOrDefault("stringContent") is string { Length: > 0 } text) setter?.Set(text);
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
