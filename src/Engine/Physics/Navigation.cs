using System.Numerics;

namespace Engine;

/// <summary>The ground that agents walk on, divided into numbered areas that can be closed to an agent. The game provides it.</summary>
public interface IWalkable
{
    /// <summary>Returns the position that an agent reaches when it moves by an offset. It slides along walls, not through them.</summary>
    Vector3 Move(NavAgent agent, Vector3 offset);

    /// <summary>Like <see cref="Move"/>, but from any position, and as if there were no other agents.</summary>
    Vector3 MoveAlone(NavAgent agent, Vector3 from, Vector3 offset);

    /// <summary>Returns the nearest walkable position, however far away.</summary>
    Vector3 FindNearestWalkable(Vector3 position, uint areas);

    bool IsWalkable(Vector3 position, uint areas);

    /// <summary>Returns the distance to the first obstacle in a direction, or null if there is none within the length.</summary>
    float? Raycast(Vector3 from, Vector3 direction, float length, uint areas);
}

public static class Navigation
{
    /// <summary>The ground of the current scene; null if agents can move anywhere.</summary>
    public static IWalkable? Ground { get; set; }
}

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
