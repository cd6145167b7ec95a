using Engine;

namespace Client;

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
        // The effect of a monster that has left the match ends nowhere else, and would keep the monster in memory.
        TriggerInfo.EndBySource();
        myGO = mySource.Get<MyGameObject>();
        SetVisible(false);
    }

    public void OnTriggerEnd()
    {
        // If another trigger has taken over while this one faded out, the source stays hidden.
        var running = TriggerManager.Instance?.GetObjectMutexTrigger(this) ?? this;
        if (running == this && myGO.IsAlive()) SetVisible(true);
        TriggerManager.Instance?.NotifyEndObjectMutexTrigger(this);
    }

    void SetVisible(bool visible) => (myGO as HideableObject)?.SetVisible(visible, VisibleFlag.HIDE);
}
