using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The ground of the match for all who walk: the same as the server's, with the characters that stand in the way.</summary>
sealed class MapGround(GameMap map) : IWalkable
{
    /// <summary>Nobody is so large that he is in the way from farther off.</summary>
    const float Beside = 2;

    readonly CollisionMap collisionMap = new(map);

    public CollisionMap Walls => collisionMap;

    public Vector3 Move(NavAgent agent, Vector3 way)
    {
        var from = agent.Obj.Position;
        Span<Vector3> bodies = stackalloc Vector3[32];
        var count = 0;
        if (GameObjectManager.Instance is { } objects)
            foreach (var obj in objects.myObjectList)
            {
                if (obj is not MyCharacter other || other.myMoveAgent.myNavAgent == agent || count == bodies.Length) continue;
                // Nothing is left of who is knocked out, and who is carried would hold up his carrier.
                if (other.myActionAgent.IsCurrentDie || other.myActionAgent.IsCurrentActionType(MyActionType.Catched)) continue;
                var place = other.Obj.Position;
                if (MathF.Abs(place.X - from.X) > Beside || MathF.Abs(place.Z - from.Z) > Beside) continue;
                bodies[count++] = new(place.X, place.Z, other.myBodyRange);
            }
        return collisionMap.Move(from, way with { Y = 0 }, agent.Radius, ~agent.Areas, bodies[..count]);
    }

    /// <summary>Something stands there now, or no more. Only fixtures are in the way.</summary>
    public void Add(GameEntity entity) => collisionMap.Add(entity);
    public void Remove(GameEntity entity) => collisionMap.Remove(entity);

    public Vector3 FindNearestWalkable(Vector3 to, uint areas) => collisionMap.FindNearestWalkable(to, ~areas);
    public bool IsWalkable(Vector3 place, uint areas) => collisionMap.IsWalkable(place, ~areas);
    public float? Raycast(Vector3 from, Vector3 direction, float length, uint areas) => collisionMap.Raycast(from, direction, length, ~areas);
}
