using System.Collections.Concurrent;

namespace Common;

/// <summary>
/// Finds the class of a type id and the id of a class by their common name. Each is looked up when it is first needed,
/// so that starting costs nothing.
/// </summary>
public static class RecordClasses
{
    static readonly (SerializeType Id, string Class)[] otherNames =
    [
        (SerializeType.DropRegionEntity, "FallRegionEntity"),
        (SerializeType.CharacterActionWithEntityMsg, "ActionWithEntityMsg"),
        (SerializeType.LobbyConnectRequest, "LobbyLoginRequest"),
        (SerializeType.StoreUpdateGoodMsg, "StoreUpdateGoodsMsg"),
        (SerializeType.GameVoiceMsgRequest, "VoiceMsgRequest"),
        (SerializeType.DebugScoreRequest, "DebugGameScoreRequest"),
        (SerializeType.GMPlayerAddProp, "GMPlayerAddPropRequest"),
        (SerializeType.KNetHotFix, "HotFixRequest"),
        (SerializeType.KNetProfiler, "ProfilerDataArray"),
    ];

    /// <summary>Records that are only ever written: a reader doesn't know them.</summary>
    static readonly SerializeType[] onlyWritten =
        [SerializeType.CharacterRequest, SerializeType.SqlUpdateSelfRequest, SerializeType.TopUpdateRequest];

    static readonly ConcurrentDictionary<int, Type> classes = [];
    static readonly ConcurrentDictionary<Type, SerializeType> ids = [];

    /// <summary>An empty record of an id; none for an id that can't be read.</summary>
    public static MySerializable? Create(int id) =>
        ClassOf(id) is { } type ? (MySerializable)Activator.CreateInstance(type)! : null;

    public static Type? ClassOf(int id)
    {
        if (!classes.TryGetValue(id, out var type) && (type = Find((SerializeType)id)) != null) classes[id] = type;
        return type;
    }

    /// <summary>The id of a class, or of its nearest base that has one.</summary>
    public static SerializeType IdOf(Type type)
    {
        if (ids.TryGetValue(type, out var id)) return id;
        for (var named = type; named != null && !named.IsAbstract && id == 0; named = named.BaseType) id = Find(named.Name);
        return ids[type] = id;
    }

    static Type? Find(SerializeType id)
    {
        if (!Enum.IsDefined(id) || onlyWritten.Contains(id)) return null;
        var name = otherNames.FirstOrDefault(other => other.Id == id).Class ?? id.ToString();
        var type = typeof(RecordClasses).Assembly.GetType($"{typeof(RecordClasses).Namespace}.{name}");
        return type is { IsAbstract: false } && type.IsSubclassOf(typeof(MySerializable)) ? type : null;
    }

    static SerializeType Find(string className)
    {
        var other = otherNames.FirstOrDefault(other => other.Class == className);
        return other.Class != null ? other.Id : Enum.TryParse<SerializeType>(className, out var id) ? id : 0;
    }
}
