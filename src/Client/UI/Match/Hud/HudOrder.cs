namespace Client;

/// <summary>
/// The start order of the components that form the interface of a match, lowest first. All values are defined here. A component of one of
/// these kinds has an attribute such as [StartOrder(HudOrder.Feed)]. All others have none, and start between <see cref="Root"/> and
/// <see cref="Mode"/>.
/// </summary>
static class HudOrder
{
    /// <summary>Raises the events for keys, stick and buttons.</summary>
    public const int Control = -50;

    /// <summary>
    /// Message panels start before the managers that send messages to them, so that no message is lost while other components start.
    /// </summary>
    public const int FeedPanel = -41, Feed = -40;

    /// <summary>The mini map, which starts before the components that add points to it.</summary>
    public const int Map = -30;

    /// <summary>The elements over characters, and the team colours, which all others use.</summary>
    public const int Root = -20;

    /// <summary>The mode itself. When it starts, it may access all other components, even to end a match that is already over.</summary>
    public const int Mode = 50;
}
