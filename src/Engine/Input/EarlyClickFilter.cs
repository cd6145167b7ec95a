namespace Engine;

/// <summary>
/// Discards clicks and touches that were meant for the previous scene. The second click of a double click would otherwise hit whatever the
/// new scene has in the same position.
/// </summary>
sealed class EarlyClickFilter : IDisposable
{
    /// <summary>No player can see a new scene and click on it faster than this.</summary>
    const double MinReactionSeconds = 0.3;

    /// <summary>Number of polls until the new scene has been drawn and shown.</summary>
    int pollsUntilVisible;
    double visibleTime = double.NegativeInfinity;

    public EarlyClickFilter() => Scenes.Loaded += HandleSceneLoaded;

    public void Dispose() => Scenes.Loaded -= HandleSceneLoaded;

    void HandleSceneLoaded(string name) => pollsUntilVisible = 2;

    /// <summary>Called after the events of each frame were read.</summary>
    public void Poll()
    {
        if (pollsUntilVisible > 0 && --pollsUntilVisible == 0) visibleTime = Time.RealSeconds;
    }

    /// <summary>Whether a press that arrives now was meant for the previous scene.</summary>
    public bool IsTooEarly => pollsUntilVisible > 0 || Time.RealSeconds - visibleTime < MinReactionSeconds;
}
