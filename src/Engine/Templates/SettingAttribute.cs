namespace Engine;

/// <summary>
/// Marks a property that templates can set and that is copied with its component. Public fields need no such mark.
/// </summary>
[AttributeUsage(AttributeTargets.Property)]
public sealed class SettingAttribute : Attribute;
