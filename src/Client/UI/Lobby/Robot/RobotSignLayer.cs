using Engine;

namespace Client;

/// <summary>Parent of the signs, behind all other UI elements.</summary>
public sealed class RobotSignLayer : Component, INeedsArea
{
    public static RobotSignLayer? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }
}
