namespace Common;

/// <summary>The running actions of an entity, in the order in which they started.</summary>
public abstract class ActionHandler : MySerializable
{
    public List<ActionEntity?> Actions = [];

    public bool IsCurrentIdle => Actions.Count == 0;

    public bool IsCurrentActionType(MyActionType type)
    {
        if (type == MyActionType.Idle) return IsCurrentIdle;
        foreach (var action in Actions)
            if (action?.ActionType == type) return true;
        return false;
    }

    /// <summary>Returns the first running action of a class, or null if there is none.</summary>
    public T? Find<T>() where T : ActionEntity
    {
        foreach (var action in Actions)
            if (action is T found) return found;
        return null;
    }

    public override void Fields(Serializer w) => w.List(ref Actions, Codecs.Record, CollectionOptions.NegativeAsEmpty);
}

public class ActionHandlerCharacter : ActionHandler;

public class ActionHandlerWeapon : ActionHandler;

/// <summary>An entity that can run actions.</summary>
public interface IActionHandleEntity
{
    ActionHandler? GetActionHandler();
}
