using System.Collections.Concurrent;
using Common;

namespace Client;

/// <summary>Creates the client's action for an action entity. The classes are matched by name: MoveAction shows MoveActionEntity.</summary>
public static class ActionUtils
{
    const string EntitySuffix = "Entity";

    static readonly ConcurrentDictionary<SerializeType, Type?> classes = new(new Dictionary<SerializeType, Type?>
    {
        [SerializeType.PersistenceSkillActionEntity] = typeof(BaseAction),
        [SerializeType.StepStatusActionEntity] = typeof(BaseAction),
        [SerializeType.BubbleIceRollActionEntity] = null,
        [SerializeType.EndActionOnStatusActionEntity] = typeof(StatusAction),
    });

    /// <summary>Returns an initialised action that is ready to start, or null if the client has no class for the entity.</summary>
    public static BaseAction? CreateActionByEntity(ActionEntity entity, ActionAgent aa)
    {
        if (classes.GetOrAdd(entity.SerializeType, static (_, entityType) => FindActionType(entityType), entity.GetType()) is not { } type)
        {
            LogUtils.Error($"Unknown action type, entity: {entity.GetType().Name}");
            return null;
        }
        var action = (BaseAction)Activator.CreateInstance(type)!;
        action.Init(entity, aa.myObject, aa);
        return action;
    }

    static Type? FindActionType(Type entityType)
    {
        if (!entityType.Name.EndsWith(EntitySuffix, StringComparison.Ordinal)) return null;
        return typeof(ActionUtils).Assembly.GetType($"{nameof(Client)}.{entityType.Name[..^EntitySuffix.Length]}");
    }
}
