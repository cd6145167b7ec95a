using Engine;

namespace Client;

/// <summary>Shows which keys do what, unless the player uses his fingers.</summary>
public sealed class KeyCaps : Component
{
    public SceneObject myContent;

    protected override void EachFrame()
    {
        if (myContent.Active == Input.UsedTouch) myContent.Active = !Input.UsedTouch;
    }
}
