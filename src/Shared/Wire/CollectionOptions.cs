namespace Common;

/// <summary>What is special about a collection on the wire.</summary>
[Flags]
public enum CollectionOptions
{
    None = 0,

    /// <summary>The count takes one byte, not four; more than 255 elements can't be written.</summary>
    CountAsByte = 1,

    /// <summary>None is written like an empty collection. Otherwise it can't be written.</summary>
    NullAsEmpty = 2,

    /// <summary>A later pair takes the place of an earlier one with its key. Otherwise it fails the read.</summary>
    LastWins = 4,
}
