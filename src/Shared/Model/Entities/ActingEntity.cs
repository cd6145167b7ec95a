namespace Common;

/// <summary>An entity with running actions. Its object takes them over.</summary>
public abstract class ActingEntity : GameEntity, IActionHandleEntity
{
    public ActionHandler? ActionHandler;

    public ActionHandler? GetActionHandler() => ActionHandler;

    public override void Apply()
    {
        base.Apply();
        WorldObject?.RefreshActions(ActionHandler);
    }
}
