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
