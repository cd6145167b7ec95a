namespace Common;

/// <summary>The action of another entity that begins and ends together with one: what holds, and what is held.</summary>
/// <param name="Id">The other entity.</param>
/// <param name="Cookie">0 for any action of the type.</param>
public readonly record struct LinkedAction(int Id, MyActionType Type, int Cookie = 0)
{
    /// <summary>Looks the other one up; none when he is gone or does something else.</summary>
    public (ActingEntity Entity, ActionEntity Action)? Resolve(Game? game)
    {
        if (game?.GetEntity(Id) is not ActingEntity { ActionHandler: { } handler } entity) return null;
        foreach (var action in handler.Actions)
            if (action?.ActionType == Type && (Cookie == 0 || action.Cookie == Cookie)) return (entity, action);
        return null;
    }
}
