using System.Collections.Concurrent;
using Common;

namespace Client;

/// <summary>Makes the action that shows a record. "MoveActionEntity" is shown by "MoveAction", and so on.</summary>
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

    /// <summary>Makes the action, ready to start; none for a record that has none.</summary>
    public static BaseAction? CreateActionByEntity(ActionEntity entity, ActionAgent aa)
    {
        if (classes.GetOrAdd(entity.SerializeType, static (_, record) => FindActionType(record), entity.GetType()) is not { } type)
        {
            LogUtils.Error($"Unknown action type, entity: {entity.GetType().Name}");
            return null;
        }
        var action = (BaseAction)Activator.CreateInstance(type)!;
        action.Init(entity, aa.myObject, aa);
        return action;
    }

    static Type? FindActionType(Type record)
    {
        if (!record.Name.EndsWith(EntitySuffix, StringComparison.Ordinal)) return null;
        return typeof(ActionUtils).Assembly.GetType($"{nameof(Client)}.{record.Name[..^EntitySuffix.Length]}");
    }
}
