/*
 * Loads the scene named by myScene as soon as this component starts.
 */
using Engine;

namespace Client;

public sealed class ToScene : Component
{
    public string myScene = "";

    protected override void WhenStarted() => Scenes.Load(myScene);
}
