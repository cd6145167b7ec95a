namespace Common;

/// <summary>Marks a record that intentionally has no id in <see cref="SerializeType"/>, so the receiver gets its base class.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
sealed class WrittenAsBaseAttribute : Attribute;
