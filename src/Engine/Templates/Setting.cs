using System.Reflection;

namespace Engine;

/// <summary>A public field or marked property that templates can set and that is copied with its component.</summary>
sealed class Setting(MemberInfo member)
{
    readonly FieldInfo? asField = member as FieldInfo;
    readonly PropertyInfo? asProperty = member as PropertyInfo;

    public string Name => member.Name;
    public bool IsProperty => asProperty != null;
    public Type Type { get; } = member is FieldInfo f ? f.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>The element type of a list or array, otherwise the type of the setting itself.</summary>
    public Type ItemType => Settings.GetElementType(Type) ?? Type;

    public object? Get(object target) => asField != null ? asField.GetValue(target) : asProperty!.GetValue(target);

    public void Set(object target, object? value)
    {
        if (asField != null) asField.SetValue(target, value);
        else asProperty!.SetValue(target, value);
    }

    /// <summary>The attribute that checks the names in this setting, or null.</summary>
    public NameReferenceAttribute? NameReference => member.GetCustomAttribute<NameReferenceAttribute>();

    /// <summary>Whether the setting must have a value, because its declared type isn't nullable.</summary>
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
