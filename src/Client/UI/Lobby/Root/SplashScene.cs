using Engine;

namespace Client;

/// <summary>Tells that the splash scene is there, so that the scene behind it can come.</summary>
public sealed class SplashScene : Component
{
    protected override void WhenStarted() => MyEventManager.FireSplashShow();
}
