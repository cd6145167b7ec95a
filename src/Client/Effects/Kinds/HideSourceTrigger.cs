using Engine;

namespace Client;

/// <summary>Hides whoever or whatever the effect is for.</summary>
public sealed class HideSourceTrigger : BaseTrigger
{
    MyGameObject? myGO;

    protected override void WhenStarted()
    {
        if (!this.IsAlive()) return;
        TriggerManager.Instance?.NotifyStartObjectMutexTrigger(this);
        if (!mySource.IsAlive())
        {
            EndAndDestroy();
            return;
        }
        myGO = mySource.Get<MyGameObject>();
        SetVisible(false);
    }

    public void OnTriggerEnd()
    {
        // One that has faded since another one came leaves it at its work.
        var running = TriggerManager.Instance?.GetObjectMutexTrigger(this) ?? this;
        if (running == this && myGO.IsAlive()) SetVisible(true);
        TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }

    void SetVisible(bool visible) => (myGO as HideableObject)?.SetVisible(visible, VisibleFlag.HIDE);
}
