namespace Engine;

/// <summary>
/// Marks a setting that names something which the engine knows nothing of: a text, a window, a mode. <c>./play check</c> asks for
/// each name in a template whether there is such a thing.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public abstract class NameReferenceAttribute : Attribute
{
    /// <summary>What is wrong with a name; none when there is such a thing.</summary>
    /// <param name="name">A text or a number, as the setting's type says.</param>
    public abstract string? Problem(object name);
}
