using Common;
using Engine;

namespace Client;

public static class CompleteActionExtensions
{
    /// <summary>Has a toy take one of the poses with which matches end.</summary>
    /// <returns>The effect that leads it; whoever started the pose ends it.</returns>
    public static SceneObject? PlayCompleteAction(this CompleteActionManager actions, SceneObject toy, int actionId) =>
        actions.GetInfo(actionId) is { } action ? TriggerManager.Instance?.ExecuteTrigger(action.TriggerId, toy, toy) : null;
}
