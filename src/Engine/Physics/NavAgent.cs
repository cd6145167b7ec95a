using System.Numerics;

namespace Engine;

/// <summary>Moves an object on the ground and keeps it within the open areas. It doesn't find paths.</summary>
public sealed class NavAgent : Component
{
    public float Radius = 0.3f, Height = 1.3f;

    /// <summary>The areas that are open to this agent, one bit each.</summary>
    public uint Areas = uint.MaxValue;

    public bool IsOnGround => Navigation.Ground?.IsWalkable(Obj.Position, Areas) ?? true;

    /// <summary>Moves the agent by an offset, as far as the ground allows.</summary>
    public void Move(Vector3 offset)
    {
        if (!this.IsEnabledInTree()) return;
        Obj.Position = Navigation.Ground?.Move(this, offset) ?? Obj.Position + offset;
    }

    /// <summary>Returns the position that the agent would reach from another one if there were no other agents.</summary>
    public Vector3 MoveAlone(Vector3 from, Vector3 offset) => Navigation.Ground?.MoveAlone(this, from, offset) ?? from + offset;

    /// <summary>Returns the nearest position where the agent can stand.</summary>
    public Vector3 FindNearestWalkable(Vector3 position) => Navigation.Ground?.FindNearestWalkable(position, Areas) ?? position;
}
