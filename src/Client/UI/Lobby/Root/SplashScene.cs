using Engine;

namespace Client;

/// <summary>Component that reports when the splash scene is shown, so that the next scene can be loaded.</summary>
public sealed class SplashScene : Component
{
    protected override void WhenStarted() => MyEventManager.FireSplashShow();
}
