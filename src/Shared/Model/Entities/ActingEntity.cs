namespace Common;

/// <summary>An entity with running actions. Its object takes them over.</summary>
public abstract class ActingEntity : GameEntity, IActionHandleEntity
{
    public ActionHandler? ActionHandler;

    public ActionHandler? GetActionHandler() => ActionHandler;

    /// <summary>Whether it does or undergoes something now.</summary>
    public bool IsRunning(MyActionType type) => ActionHandler?.IsCurrentActionType(type) == true;

    /// <summary>Whether an action of it still runs.</summary>
    public bool IsRunning(ActionEntity action) => ActionHandler?.Actions.Contains(action) == true;

    public override void Apply()
    {
        base.Apply();
        WorldObject?.RefreshActions(ActionHandler);
    }
}
