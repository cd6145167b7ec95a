using Engine;

namespace Client;

/// <summary>Shows a UI element if the effect is for the player's own character.</summary>
public sealed class ShowUITrigger : BaseTrigger
{
    SceneObject? myUI;

    public SceneObject myUIPrefab;

    /// <summary>The name of the element's parent.</summary>
    public string myParent = "";

    public void OnTriggerStart()
    {
        var isMine = mySourceCharacter.IsAlive() && mySourceCharacter == MeManager.MainCharacter;
        if (isMine && Scenes.Find(myParent) is { } parent) myUI = myUIPrefab.Copy(parent);
        else EndAndDestroy();
    }

    public void OnTriggerEnd() => myUI?.Destroy();
}

/// <summary>Shows a UI element above an object of the match.</summary>
public sealed class AttachUITrigger : BaseTrigger
{
    SceneObject? myUIObj;

    /// <summary>Must have an <see cref="AttachToObjUI"/>.</summary>
    public SceneObject myUIPrefab;

    /// <summary>Whether the element follows the effect's target instead of its source.</summary>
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

/// <summary>Removes the point of the effect's source from the mini map.</summary>
public sealed class RemoveMiniMapPointTrigger : BaseTrigger
{
    /// <summary>Whether the point belongs to the object instead of its entity.</summary>
    public bool AttachToObject;

    public void OnTriggerStart()
    {
        if (!mySource.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        if (GlobalMiniMapManager.Instance is not { } map || mySource.Get<MyGameObject>()?.myEntity is not { } entity) return;
        if (AttachToObject) map.RemovePoint(mySource);
        else map.RemovePoint(entity);
    }
}

/// <summary>Shows the text that was passed to the effect.</summary>
public sealed class SetStringTrigger : BaseTrigger
{
    /// <summary>Must contain a <see cref="StringSetter"/>.</summary>
    public SceneObject? myPrefab;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive() || myPrefab == null)
        {
            EndAndDestroy();
            return;
        }
        var setter = myPrefab.Copy(Obj).FindInChildren<StringSetter>();
        if (myParam?.GetValueOrDefault(EffectParams.StringContent) is string { Length: > 0 } text) setter?.Set(text);
    }
}
