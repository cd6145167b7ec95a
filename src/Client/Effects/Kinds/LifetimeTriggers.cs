using Engine;

namespace Client;

/// <summary>Ends the effect when the effect that started it is gone.</summary>
public sealed class EndByParentTriggerTrigger : BaseTrigger
{
    public bool myImmediately = true;

    protected override void WhenStarted() => EachFrame();

    protected override void EachFrame()
    {
        if (myParentTrigger.IsAlive()) return;
        if (myImmediately) this.Destroy();
        EndAndDestroy();
    }
}

/// <summary>Ends the effect as soon as its skill is gone.</summary>
public sealed class EndWhileParentDestroy : BaseTrigger
{
    protected override void EachFrame()
    {
        if (!myParentObject.IsAlive()) EndAndDestroy();
    }
}
