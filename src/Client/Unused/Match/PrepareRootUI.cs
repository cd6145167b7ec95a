using Engine;

namespace Client;

/// <summary>The place of those who choose their characters before a match.</summary>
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
