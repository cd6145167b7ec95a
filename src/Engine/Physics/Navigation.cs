namespace Engine;

public static class Navigation
{
    /// <summary>The ground of the current scene; null if agents can move anywhere.</summary>
    public static IWalkable? Ground { get; set; }
}
