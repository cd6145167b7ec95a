using Engine;

namespace Client;

/// <summary>An object that moves the grass it lies in, so that players can find it.</summary>
public interface IGrassIdleObject
{
    void DoGrassIdleEffect();
    void RemoveGrassIdleEffect();
}

/// <summary>An object that lies on the ground until a character picks it up to use or wear it.</summary>
public abstract class PickupObject : MyGameObject, IActionAgentObject, IGrassIdleObject
{
    bool myVisible = true;
    SceneObject? myGrassIdleEffectIns;

    public ActionAgent myActionAgent;
    public List<Renderer> myRenderers;
    public bool myUseGlobalGrassIdleEffect = true;

    /// <summary>Has no effect, but templates may set it.</summary>
    public bool myShowTip = true;

    /// <summary>The object disappears quickly, so that players don't run after something that is already gone.</summary>
    protected PickupObject() => myDestroyDelay = 0.05f;

    public override bool Visible => myVisible;
    public ActionAgent GetActionAgent() => myActionAgent;

    protected abstract SceneObject? GrassIdleTrigger { get; }

    public virtual void SetVisible(bool visible)
    {
        if (visible == myVisible) return;
        myVisible = visible;
        foreach (var renderer in myRenderers)
            if (renderer.IsAlive()) renderer.Enabled = visible;
        FireVisibleUpdated();
    }

    /// <summary>Subscribes to the object's own actions.</summary>
    protected void SubscribeToActions()
    {
        UnsubscribeFromActions();
        myActionAgent.OnActionStart += MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd += MyActionAgent_OnActionEnd;
    }

    protected void UnsubscribeFromActions()
    {
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
    }

    protected virtual void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action) =>
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);

    protected virtual void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak) =>
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this, action);

    /// <summary>Starts the effect that shows where the object lies in the grass.</summary>
    public void DoGrassIdleEffect()
    {
        if (myUseGlobalGrassIdleEffect && !myGrassIdleEffectIns.IsAlive() && myActionAgent.IsCurrentIdle)
            myGrassIdleEffectIns = TriggerManager.Play(GrassIdleTrigger, Obj);
    }

    public void RemoveGrassIdleEffect()
    {
        TriggerManager.EndTrigger(myGrassIdleEffectIns);
        myGrassIdleEffectIns = null;
    }
}
