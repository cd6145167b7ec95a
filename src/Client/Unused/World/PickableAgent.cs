using Engine;

namespace Client;

/// <summary>Names the world object of something that can be picked up.</summary>
public sealed class PickableAgent : Component
{
    public MyGameObject myObj;
}
