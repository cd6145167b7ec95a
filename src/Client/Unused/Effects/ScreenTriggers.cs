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
        var isMine = mySourceCharacter.IsAlive() && mySourceCharacter == MeManager.MainCharacter;
        if (isMine && Scenes.Find(myParent) is { } parent) myUI = myUIPrefab.Copy(parent);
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

/// <summary>Takes the point of what the effect is for from the mini map.</summary>
public sealed class RemoveMiniMapPointTrigger : BaseTrigger
{
    /// <summary>The point belongs to the object, not to the entity that it stands for.</summary>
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
        var setter = myPrefab.Copy(Obj).FindInChildren<StringSetter>();
        if (myParam?.GetValueOrDefault(EffectParams.StringContent) is string { Length: > 0 } text) setter?.Set(text);
    }
}
