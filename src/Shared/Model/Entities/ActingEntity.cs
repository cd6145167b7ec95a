namespace Common;

/// <summary>An entity that can run actions. On clients, its world object displays them.</summary>
public abstract class ActingEntity : GameEntity, IActionHandleEntity
{
    public ActionHandler? ActionHandler;

    public ActionHandler? GetActionHandler() => ActionHandler;

    /// <summary>Whether an action of this type is running.</summary>
    public bool IsRunning(MyActionType type) => ActionHandler?.IsCurrentActionType(type) == true;

    /// <summary>Whether this action is still running.</summary>
    public bool IsRunning(ActionEntity action) => ActionHandler?.Actions.Contains(action) == true;

    public override void Apply()
    {
        base.Apply();
        WorldObject?.RefreshActions(ActionHandler);
    }
}
