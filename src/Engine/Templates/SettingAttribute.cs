namespace Engine;

/// <summary>
/// Marks a property that templates can set and copies take over, as they do with every public field.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class SettingAttribute : Attribute;
