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

    public object? Get(object on) => asField != null ? asField.GetValue(on) : asProperty!.GetValue(on);

    public void Set(object on, object? value)
    {
        if (asField != null) asField.SetValue(on, value);
        else asProperty!.SetValue(on, value);
    }

    /// <summary>What the setting names, if the engine can't know it.</summary>
    public NamesAttribute? Names => member.GetCustomAttribute<NamesAttribute>();

    /// <summary>Whether the declared type says that the reference must be there.</summary>
    public bool IsRequired
    {
        get
        {
            var context = new NullabilityInfoContext();
            return (asField != null ? context.Create(asField) : context.Create(asProperty!)).WriteState == NullabilityState.NotNull;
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
        .. t.GetFields(BindingFlags.Instance | BindingFlags.Public)
            .Where(f => !f.IsInitOnly && !typeof(Delegate).IsAssignableFrom(f.FieldType) && !IsOwn(f.FieldType) && f.GetCustomAttribute<NonSerializedAttribute>() == null)
            .Select(f => new Setting(f)),
        .. t.GetProperties(BindingFlags.Instance | BindingFlags.Public)
            .Where(p => p.IsDefined(typeof(SettingAttribute)))
            .Select(p => new Setting(p)),
    ]);

    /// <summary>Dictionaries and the like belong to one component: no text stands for them, and copies keep the ones that they made.</summary>
    static bool IsOwn(Type type) => type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type) && ElementOf(type) == null;

    public static Setting? Find(Type type, string name) =>
        Array.Find(Of(type), setting => setting.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>The element type of a list or array; none for other types.</summary>
    public static Type? ElementOf(Type type) =>
        type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0]
        : null;

    /// <summary>Whether a type can refer to a scene object or to something on one.</summary>
    public static bool IsReference(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface && !type.IsGenericType;

    /// <summary>Records, and classes that know how to clone themselves, belong to whoever holds them: a copy gets its own.</summary>
    public static bool IsRecord(Type type) => CloneOf(type) != null;

    public static object CopyRecord(object record) => CloneOf(record.GetType())!.Invoke(record, null)!;

    static MethodInfo? CloneOf(Type type) =>
        type is not { IsClass: true, IsAbstract: false } ? null
        : type.GetMethod("<Clone>$") ?? (type.GetMethod("Clone", []) is { } clone && clone.ReturnType == type ? clone : null);
}
