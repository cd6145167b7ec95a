using Engine;

namespace Client;

/// <summary>Refers to the object of something that can be picked up.</summary>
public sealed class PickableAgent : Component
{
    public MyGameObject myObj;
}
