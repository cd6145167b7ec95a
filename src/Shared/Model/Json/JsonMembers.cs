using System.Reflection;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>Access to the public fields and properties that are stored in JSON.</summary>
static class JsonMembers
{
    const BindingFlags Public = BindingFlags.Public | BindingFlags.Instance;

    public static IEnumerable<MemberInfo> GetAll(Type type) =>
        type.GetFields(Public).Concat<MemberInfo>(type.GetProperties(Public)).Where(IsSerialized);

    public static MemberInfo? Find(Type type, string name)
    {
        MemberInfo? member = type.GetField(name, Public);
        member ??= type.GetProperty(name, Public);
        return member != null && IsSerialized(member) ? member : null;
    }

    static bool IsSerialized(MemberInfo member) =>
        member is not PropertyInfo { CanWrite: false } && !member.IsDefined(typeof(JsonIgnoreAttribute));

    /// <summary>Whether a member only selects the subclass of its record.</summary>
    public static bool IsDiscriminator(MemberInfo member) =>
        member.DeclaringType!.GetCustomAttribute<JsonPolymorphicAttribute>(false)?.TypeDiscriminatorPropertyName == member.Name;

    public static Type GetMemberType(MemberInfo member) =>
        member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public static object? Get(MemberInfo member, object record) =>
        member is FieldInfo field ? field.GetValue(record) : ((PropertyInfo)member).GetValue(record);

    public static void Set(MemberInfo member, object record, object value)
    {
        if (member is FieldInfo field) field.SetValue(record, value);
        else ((PropertyInfo)member).SetValue(record, value);
    }
}
