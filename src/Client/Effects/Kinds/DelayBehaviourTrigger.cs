/*
 * Adds up DeltaTime each frame until myDelayTime is reached, then launches the child effect once.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Starts an effect after a delay.</summary>
public sealed class DelayBehaviourTrigger : BaseTrigger
{
    float myTime;
    bool myTriggered;

    public SceneObject? myTriggerPrefab;
    public float myDelayTime;
    public bool myAutoDestroy = true;

    protected override void WhenStarted()
    {
        if (myTriggerPrefab == null) LogUtils.Error($"DelayBehaviourTrigger, myTriggerPrefab = null, name = {Obj.Name}");
        // A missing prefab also goes through StartEffect, so that the trigger is marked as done
        // and can end itself.
        if (myTriggerPrefab == null || myDelayTime == 0) StartEffect();
    }

    protected override void EachFrame()
    {
        // Without myAutoDestroy the trigger lives on, and this keeps it from starting the effect
        // again.
        if (myTriggered) return;
        myTime += DeltaTime;
        if (myTime >= myDelayTime) StartEffect();
    }

    void StartEffect()
    {
        myTriggered = true;
        StartChildEffect(myTriggerPrefab);
        if (myAutoDestroy) EndAndDestroy();
    }
}
