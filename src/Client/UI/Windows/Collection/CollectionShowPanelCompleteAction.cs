using Common;
using Engine;

namespace Client;

/// <summary>A preview of a pose for the end of a match, with its effects.</summary>
public sealed class CollectionShowPanelCompleteAction : CollectionShowPanelAct
{
    SceneObject? myTriggerObj;

    protected override void Play(UIModel toy, int id)
    {
        TriggerManager.EndTrigger(myTriggerObj);
        myTriggerObj = CompleteActionManager.Instance.PlayCompleteAction(toy.Obj, id);
    }

    protected override void WhenDisabled()
    {
        TriggerManager.EndTrigger(myTriggerObj);
        myTriggerObj = null;
    }
}
