using Engine;

namespace Client;

/// <summary>Leads on to another scene.</summary>
public sealed class ToScene : Component
{
    public string myScene = "";

    protected override void WhenStarted() => Scenes.Load(myScene);
}
