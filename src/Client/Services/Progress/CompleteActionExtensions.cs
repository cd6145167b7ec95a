using Common;
using Engine;

namespace Client;

public static class CompleteActionExtensions
{
    /// <summary>Makes a toy strike one of the poses that end a match.</summary>
    /// <returns>The effect that controls the pose. The caller has to end it.</returns>
    public static SceneObject? PlayCompleteAction(this CompleteActionManager actions, SceneObject toy, int actionId) =>
        actions.GetInfo(actionId) is { } action ? TriggerManager.Instance?.ExecuteTrigger(action.TriggerId, toy, toy) : null;
}
