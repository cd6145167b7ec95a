namespace Common;

/// <summary>Marks a list that needs one value for each entry of another list. <c>./play check</c> reports missing values.</summary>
/// <param name="list">Name of the member that holds the other list.</param>
[AttributeUsage(AttributeTargets.Field)]
sealed class SameLengthAsAttribute(string list) : Attribute
{
    public string List => list;

    /// <summary>Whether the list can be empty, which means default values for all entries.</summary>
    public bool MayBeEmpty { get; init; }
}
