using Engine;

namespace Client;

/// <summary>Provides the parent for the characters that players choose before a match.</summary>
public sealed class PrepareRootUI : Component
{
    public SceneObject? myCharacterSlot;

    public static PrepareRootUI? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
