using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>A public field or marked property of a class, as templates set it and copies take it over.</summary>
sealed class Setting(MemberInfo member)
{
    readonly FieldInfo? asField = member as FieldInfo;
    readonly PropertyInfo? asProperty = member as PropertyInfo;

    public string Name => member.Name;
    public bool IsProperty => asProperty != null;
    public Type Type { get; } = member is FieldInfo f ? f.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>What it holds: the elements of a list or array, else a value of its own type.</summary>
    public Type ItemType => Settings.ElementOf(Type) ?? Type;

    public object? Get(object on) => asField != null ? asField.GetValue(on) : asProperty!.GetValue(on);

    public void Set(object on, object? value)
    {
        if (asField != null) asField.SetValue(on, value);
        else asProperty!.SetValue(on, value);
    }

    /// <summary>What the setting names, if the engine can't know it.</summary>
    public NameReferenceAttribute? Names => member.GetCustomAttribute<NameReferenceAttribute>();

    /// <summary>Whether the declared type says that the reference must be there.</summary>
    public bool IsRequired
    {
        get
        {
            var context = new NullabilityInfoContext();
            var nullability = asField != null ? context.Create(asField) : context.Create(asProperty!);
            return nullability.WriteState == NullabilityState.NotNull;
        }
    }

    public override string ToString() => $"{member.DeclaringType?.Name}.{member.Name}";
}

/// <summary>The settings of a class: all that a template can write and a copy takes over.</summary>
static class Settings
{
    static readonly ConcurrentDictionary<Type, Setting[]> known = new();

    public static Setting[] Of(Type type) => known.GetOrAdd(type, static t =>
    [
        .. t.GetFields(BindingFlags.Instance | BindingFlags.Public).Where(IsSetting).Select(f => new Setting(f)),
        .. t.GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(p => p.IsDefined(typeof(SettingAttribute)))
            .Select(p => new Setting(p)),
    ]);

    static bool IsSetting(FieldInfo field)
    {
        if (field.IsInitOnly || field.GetCustomAttribute<NonSerializedAttribute>() != null) return false;
        return !typeof(Delegate).IsAssignableFrom(field.FieldType) && !IsOwnCollection(field.FieldType);
    }

    /// <summary>
    /// Dictionaries and the like belong to one component: no text stands for them, and copies keep the ones that they made.
    /// </summary>
    static bool IsOwnCollection(Type type) => type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type) && ElementOf(type) == null;

    public static Setting? Find(Type type, string name) =>
        Array.Find(Of(type), setting => setting.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>What to tell whoever has written the name of a setting that a class hasn't.</summary>
    public static string DescribeUnknown(Type type, string name) =>
        $"{type.Name} has no {name}.{Base.Spelling.Hint(name, Of(type).Select(setting => setting.Name))}";

    /// <summary>The element type of a list or array; none for other types.</summary>
    public static Type? ElementOf(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
    }

    /// <summary>Whether a type can refer to a scene object or to something on one.</summary>
    public static bool IsReference(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface && !type.IsGenericType;

    /// <summary>Records, and classes that know how to clone themselves, belong to whoever holds them: a copy gets its own.</summary>
    public static bool IsRecord(Type type) => FindCloneMethod(type) != null;

    public static object CopyRecord(object record) => FindCloneMethod(record.GetType())!.Invoke(record, null)!;

    static MethodInfo? FindCloneMethod(Type type)
    {
        if (!type.IsClass || type.IsAbstract) return null;
        if (type.GetMethod("<Clone>$") is { } ofRecord) return ofRecord;
        var clone = type.GetMethod("Clone", []);
        return clone?.ReturnType == type ? clone : null;
    }
}
