namespace Common;

/// <summary>A reference to an action of another entity, which either holds this entity or is held by it.</summary>
/// <param name="Id">Id of the other entity.</param>
/// <param name="Cookie">0 for any action of the type.</param>
public readonly record struct LinkedAction(int Id, MyActionType Type, int Cookie = 0)
{
    /// <summary>Returns the other entity and its action, or null if the entity is gone or the action isn't running.</summary>
    public (ActingEntity Entity, ActionEntity Action)? Resolve(Game? game)
    {
        if (game?.GetEntity(Id) is not ActingEntity { ActionHandler: { } handler } entity) return null;
        foreach (var action in handler.Actions)
            if (action?.ActionType == Type && (Cookie == 0 || action.Cookie == Cookie)) return (entity, action);
        return null;
    }
}
