namespace Client;

/// <summary>
/// The order in which the pieces of a match's interface start, lower ones first. It is settled here and nowhere else. A class of one
/// of these kinds says so by [StartOrder(HudOrder.Feed)]; all others say nothing and start between <see cref="Root"/> and
/// <see cref="Mode"/>.
/// </summary>
static class HudOrder
{
    /// <summary>What makes presses of keys, stick and buttons known to all.</summary>
    public const int Control = -50;

    /// <summary>Feeds and lines of words: those who show before those who gather. What is said while others start isn't lost.</summary>
    public const int FeedPanel = -41, Feed = -40;

    /// <summary>The mini map, before those who put points on it.</summary>
    public const int Map = -30;

    /// <summary>What hangs over heads, and the colours of the sides, which all others ask for.</summary>
    public const int Root = -20;

    /// <summary>The mode itself. It may speak to all other pieces, even to end a match that is already over.</summary>
    public const int Mode = 50;
}
