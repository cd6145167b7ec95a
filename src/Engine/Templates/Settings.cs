using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Finds the settings of a class: everything that templates can set and that is copied.</summary>
static class Settings
{
    static readonly ConcurrentDictionary<Type, Setting[]> settingsByType = new();
    static readonly ConcurrentDictionary<Type, MethodInfo?> cloneMethods = new();

    public static Setting[] Of(Type type) => settingsByType.GetOrAdd(type, static t =>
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
    /// Whether the type is a collection other than a list or array, such as a dictionary. Templates can't write these, and they aren't
    /// copied: each copy of a component keeps the collection that it has created.
    /// </summary>
    static bool IsOwnCollection(Type type) =>
        type != typeof(string) && typeof(IEnumerable).IsAssignableFrom(type) && GetElementType(type) == null;

    public static Setting? Find(Type type, string name) =>
        Array.Find(Of(type), setting => setting.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Returns the error message for an unknown setting, with a similar name as a hint.</summary>
    public static string DescribeUnknown(Type type, string name) =>
        $"{type.Name} has no {name}.{Base.Spelling.Hint(name, Of(type).Select(setting => setting.Name))}";

    /// <summary>Returns the element type of a list or array, or null for other types.</summary>
    public static Type? GetElementType(Type type)
    {
        if (type.IsArray) return type.GetElementType();
        return type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GetGenericArguments()[0] : null;
    }

    /// <summary>Whether a type can refer to a scene object or to one of its components.</summary>
    public static bool IsReference(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface && !type.IsGenericType;

    /// <summary>Whether each copy gets its own instance: true for records and for classes with a Clone method.</summary>
    public static bool IsRecord(Type type) => FindCloneMethod(type) != null;

    public static object CopyRecord(object record) => FindCloneMethod(record.GetType())!.Invoke(record, null)!;

    static MethodInfo? FindCloneMethod(Type type) => cloneMethods.GetOrAdd(type, static t =>
    {
        if (!t.IsClass || t.IsAbstract) return null;
        if (t.GetMethod("<Clone>$") is { } recordClone) return recordClone;
        // An inherited method returns the base class.
        if (t.GetMethod("Clone", []) is not { } clone || clone.ReturnType == typeof(object)) return null;
        return clone.ReturnType.IsAssignableFrom(t) && !CanReturnNull(clone) ? clone : null;
    });

    static bool CanReturnNull(MethodInfo method) =>
        new NullabilityInfoContext().Create(method.ReturnParameter).ReadState == NullabilityState.Nullable;
}
