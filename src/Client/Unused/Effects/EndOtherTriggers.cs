using Engine;

namespace Client;

/// <summary>Ends another effect of the same skill by its name.</summary>
public sealed class EndNamedTrigger : BaseTrigger
{
    public string myName = "";

    protected override void WhenStarted()
    {
        TriggerManager.EndTrigger(myParentSkill?.GetNamedTrigger(myName));
        EndAndDestroy();
    }
}

/// <summary>Ends a while after its skill has been destroyed.</summary>
public sealed class EndAfterParentDestroy : BaseTrigger
{
    float myTimeElapsed;

    public float DelayTime;

    protected override void WhenStarted()
    {
        if (myParentObject == null) EndAndDestroy();
    }

    protected override void EachFrame()
    {
        if (myParentObject.IsAlive()) return;
        myTimeElapsed += DeltaTime;
        if (myTimeElapsed >= DelayTime) EndAndDestroy();
    }
}

/// <summary>Destroys its skill, but keeps running.</summary>
public sealed class DestroyParentTrigger : BaseTrigger
{
    protected override void WhenStarted()
    {
        if (myParentObject == null) EndAndDestroy();
        else myParentObject.Destroy();
    }
}

/// <summary>Destroys the object that the effect is for.</summary>
public sealed class DestroySourceTrigger : BaseTrigger
{
    public float myDelay;

    protected override void WhenStarted()
    {
        mySource.Destroy(myDelay);
        EndAndDestroy();
    }
}
