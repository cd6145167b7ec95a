using Engine;

namespace Client;

/// <summary>Something that stirs the grass it lies in, so that one finds it.</summary>
public interface IGrassIdleObject
{
    void DoGrassIdleEffect();
    void RemoveGrassIdleEffect();
}

/// <summary>A thing that lies about until somebody takes it: to use it, or to wear it.</summary>
public abstract class PickupObject : MyGameObject, IActionAgentObject, IGrassIdleObject
{
    bool myVisible = true;
    SceneObject? myGrassIdleEffectIns;

    public ActionAgent myActionAgent;
    public List<Renderer> myRenderers;
    public bool myUseGlobalGrassIdleEffect = true;

    /// <summary>Nobody shall run after what has gone.</summary>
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

    /// <summary>From now on it hears of its own actions.</summary>
    protected void Follow()
    {
        Unfollow();
        myActionAgent.OnActionStart += MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd += MyActionAgent_OnActionEnd;
    }

    protected void Unfollow()
    {
        myActionAgent.OnActionStart -= MyActionAgent_OnActionStart;
        myActionAgent.OnActionEnd -= MyActionAgent_OnActionEnd;
    }

    protected virtual void MyActionAgent_OnActionStart(SceneObject obj, BaseAction action) =>
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(this);

    protected virtual void MyActionAgent_OnActionEnd(SceneObject obj, BaseAction? action, bool isBreak) =>
        GridTerrainGrassManager.Instance?.RegisterGrassIdle(this);

    /// <summary>In grass an effect tells where it lies.</summary>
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
