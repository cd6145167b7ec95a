namespace Engine;

/// <summary>
/// Marks a setting that contains a name that the engine doesn't know, such as the key of a text, a window or a game mode. All such names in
/// the templates are looked up by <c>./play check</c>.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Parameter)]
public abstract class NameReferenceAttribute : Attribute
{
    /// <summary>Returns an error message, or null if the name exists.</summary>
    /// <param name="name">A string or a number, depending on the type of the setting.</param>
    public abstract string? GetProblem(object name);
}
