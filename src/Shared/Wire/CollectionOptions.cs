namespace Common;

/// <summary>Special cases in the wire format of a collection.</summary>
[Flags]
public enum CollectionOptions
{
    None = 0,

    /// <summary>The count takes one byte instead of four. Writing more than 255 elements is an error.</summary>
    CountAsByte = 1,

    /// <summary>Null is written as an empty collection. Without this option, writing null is an error.</summary>
    NullAsEmpty = 2,

    /// <summary>If a key occurs twice, the last value is kept. Without this option, reading a duplicate key is an error.</summary>
    LastWins = 4,

    /// <summary>A negative count is read as an empty collection. Without this option, it is an error.</summary>
    NegativeAsEmpty = 8,
}
