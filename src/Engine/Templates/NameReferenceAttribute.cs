namespace Engine;

/// <summary>
/// Marks a setting that contains the name of something the engine doesn't know: a text, a window, a mode. <c>./play check</c> looks up
/// every such name in the templates.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public abstract class NameReferenceAttribute : Attribute
{
    /// <summary>Returns what is wrong with a name, or null if it exists.</summary>
    /// <param name="name">A string or a number, depending on the type of the setting.</param>
    public abstract string? Problem(object name);
}
