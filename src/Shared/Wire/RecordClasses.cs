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

    // Generics over numbers and enumerations of our own would be compiled anew at every start, hence the boxes and loops.
    static readonly Type?[] classes = new Type?[((int[])Enum.GetValuesAsUnderlyingType(typeof(SerializeType)))[^1] + 1];
    static readonly ConcurrentDictionary<Type, object> ids = [];

    /// <summary>An empty record of an id; none for an id that can't be read.</summary>
    public static MySerializable? Create(int id) =>
        ClassOf(id) is { } type ? (MySerializable)Activator.CreateInstance(type)! : null;

    public static Type? ClassOf(int id) => (uint)id < classes.Length ? classes[id] ??= Find((SerializeType)id) : null;

    /// <summary>The id of a class, or of its nearest base that has one.</summary>
    public static SerializeType IdOf(Type type)
    {
        if (ids.TryGetValue(type, out var known)) return (SerializeType)known;
        SerializeType id = 0;
        for (var named = type; named != null && !named.IsAbstract && id == 0; named = named.BaseType) id = Find(named.Name);
        ids[type] = id;
        return id;
    }

    static Type? Find(SerializeType id)
    {
        foreach (var written in onlyWritten)
            if (written == id) return null;
        var name = Enum.GetName(typeof(SerializeType), id);
        foreach (var other in otherNames)
            if (other.Id == id) name = other.Class;
        var type = name == null ? null : typeof(RecordClasses).Assembly.GetType($"{nameof(Common)}.{name}");
        return type is { IsAbstract: false } && type.IsSubclassOf(typeof(MySerializable)) ? type : null;
    }

    static SerializeType Find(string className)
    {
        foreach (var other in otherNames)
            if (other.Class == className) return other.Id;
        return Enum.TryParse(typeof(SerializeType), className, out var id) ? (SerializeType)id : 0;
    }
}
