using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The walkable ground of a match. It is the same as on the server, but includes other characters as obstacles.</summary>
sealed class MapGround(GameMap map) : IWalkable
{
    /// <summary>Characters that are farther away are never in the way.</summary>
    const float MaxObstacleDistance = 2;

    readonly CollisionMap collisionMap = new(map);

    public Vector3 Move(NavAgent agent, Vector3 offset)
    {
        var from = agent.Obj.Position;
        Span<Vector3> bodies = stackalloc Vector3[32];
        var count = 0;
        if (GameObjectManager.Instance is { } objects)
            foreach (var obj in objects.myObjectList)
            {
                if (obj is not MyCharacter other || other.myMoveAgent.myNavAgent == agent || count == bodies.Length) continue;
                // Ignore characters that are knocked out, and carried ones, which would block their carriers.
                if (other.myActionAgent.IsCurrentDie || other.myActionAgent.IsCurrentActionType(MyActionType.Catched)) continue;
                var position = other.Obj.Position;
                if (MathF.Abs(position.X - from.X) > MaxObstacleDistance || MathF.Abs(position.Z - from.Z) > MaxObstacleDistance) continue;
                bodies[count++] = new(position.X, position.Z, other.myBodyRange);
            }
        return collisionMap.Move(from, offset with { Y = 0 }, agent.Radius, ~agent.Areas, bodies[..count]);
    }

    public Vector3 MoveAlone(NavAgent agent, Vector3 from, Vector3 offset) =>
        collisionMap.Move(from, offset with { Y = 0 }, agent.Radius, ~agent.Areas);

    /// <summary>Adds an obstacle. Entities other than fixtures are ignored.</summary>
    public void Add(GameEntity entity) => collisionMap.Add(entity);
    public void Remove(GameEntity entity) => collisionMap.Remove(entity);

    public Vector3 FindNearestWalkable(Vector3 position, uint areas) => collisionMap.FindNearestWalkable(position, ~areas);
    public bool IsWalkable(Vector3 position, uint areas) => collisionMap.IsWalkable(position, ~areas);
    public float? Raycast(Vector3 from, Vector3 direction, float length, uint areas) =>
        collisionMap.Raycast(from, direction, length, ~areas);
}
