using System.Collections.Concurrent;

namespace Common;

/// <summary>
/// Maps type ids to record classes and back. An id has the same name as its class, except for the pairs listed here. Each class is only
/// looked up when it is first needed, to keep startup fast.
/// </summary>
public static class RecordClasses
{
    static readonly (SerializeType Id, string Class)[] nameExceptions =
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

    /// <summary>Records that can be written but not read.</summary>
    static readonly SerializeType[] writeOnlyIds =
        [SerializeType.CharacterRequest, SerializeType.SqlUpdateSelfRequest, SerializeType.TopUpdateRequest];

    // Framework generics over integers or our own enums aren't precompiled, so they would be compiled at every start.
    // Boxed values and loops avoid that.
    static readonly Type?[] classes = new Type?[((int[])Enum.GetValuesAsUnderlyingType(typeof(SerializeType)))[^1] + 1];
    static readonly ConcurrentDictionary<Type, object> ids = [];

    /// <summary>Creates an empty record, or returns null if records with this id can't be read.</summary>
    public static MySerializable? Create(int id) =>
        GetClass(id) is { } type ? (MySerializable)Activator.CreateInstance(type)! : null;

    public static Type? GetClass(int id) => (uint)id < classes.Length ? classes[id] ??= Find((SerializeType)id) : null;

    /// <summary>Returns the id of a class or of its nearest base class that has one.</summary>
    public static SerializeType GetId(Type type)
    {
        if (ids.TryGetValue(type, out var cached)) return (SerializeType)cached;
        SerializeType id = 0;
        for (var current = type; current != null && !current.IsAbstract && id == 0; current = current.BaseType) id = Find(current.Name);
        ids[type] = id;
        return id;
    }

    static Type? Find(SerializeType id)
    {
        foreach (var writeOnlyId in writeOnlyIds)
            if (writeOnlyId == id) return null;
        var name = Enum.GetName(typeof(SerializeType), id);
        foreach (var entry in nameExceptions)
            if (entry.Id == id) name = entry.Class;
        var type = name == null ? null : typeof(RecordClasses).Assembly.GetType($"{nameof(Common)}.{name}");
        return type is { IsAbstract: false } && type.IsSubclassOf(typeof(MySerializable)) ? type : null;
    }

    static SerializeType Find(string className)
    {
        foreach (var entry in nameExceptions)
            if (entry.Class == className) return entry.Id;
        return Enum.TryParse(typeof(SerializeType), className, out var id) ? (SerializeType)id : 0;
    }
}
