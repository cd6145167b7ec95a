using Engine;

namespace Client;

/// <summary>Sets or clears a red notification dot when its element is clicked.</summary>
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
