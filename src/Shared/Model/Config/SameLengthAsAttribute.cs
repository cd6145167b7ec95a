namespace Common;

/// <summary>Marks a list that has a value for each entry of another one. <c>./play check</c> tells where one was forgotten.</summary>
/// <param name="list">The member that holds the other list.</param>
[AttributeUsage(AttributeTargets.Field)]
sealed class SameLengthAsAttribute(string list) : Attribute
{
    public string List => list;

    /// <summary>Whether no values at all stand for the usual ones.</summary>
    public bool MayBeEmpty { get; init; }
}
