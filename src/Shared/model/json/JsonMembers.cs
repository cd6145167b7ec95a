using System.Reflection;
using System.Text.Json.Serialization;

namespace Common;

static class JsonMembers
{
    /// <summary>The public fields and properties that JSON text carries.</summary>
    public static IEnumerable<MemberInfo> Of(Type type)
    {
        foreach (var field in type.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (!field.IsDefined(typeof(JsonIgnoreAttribute))) yield return field;
        foreach (var property in type.GetProperties(BindingFlags.Public | BindingFlags.Instance))
            if (property.GetSetMethod() != null && !property.IsDefined(typeof(JsonIgnoreAttribute))) yield return property;
    }

    public static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    public static object? Get(MemberInfo member, object record) =>
        member is FieldInfo field ? field.GetValue(record) : ((PropertyInfo)member).GetValue(record);

    public static void Set(MemberInfo member, object record, object value)
    {
        if (member is FieldInfo field) field.SetValue(record, value);
        else ((PropertyInfo)member).SetValue(record, value);
    }
}
