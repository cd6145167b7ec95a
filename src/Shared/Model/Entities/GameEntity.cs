using System.Numerics;

namespace Common;

/// <summary>
/// A thing in a match: the record that the server sends, and at the same time the live model that an object of the
/// world mirrors. The fields of a fresh record can be read into a live one, which keeps its listeners and its object.
/// </summary>
public abstract class GameEntity : MySerializable
{
    Vector3 pos;
    Quaternion rot;
    int grid = -1;

    public event Action<GameEntity>? OnPosUpdated, OnRotUpdated;

    /// <summary>Gets the old and the new cell.</summary>
    public event Action<GameEntity, int, int>? OnTerrainGridUpdated;

    /// <summary>The settings of the class. If a received entity's class is unknown, they hold nothing but its id.</summary>
    public EntityInfo Info;

    /// <summary>The number of the entity in its match; 0 to 65535.</summary>
    public int Id;

    /// <summary>The match that the entity belongs to.</summary>
    public Game? Game;

    /// <summary>The object that shows the entity.</summary>
    public IWorldObject? WorldObject;

    public Vector3 Pos
    {
        get => pos;
        set
        {
            if (!MathUtils.IsValid(value)) throw new ArgumentException("GameEntity Pos.set, pos is nan");
            pos = value;
            OnPosUpdated?.Invoke(this);
        }
    }

    /// <summary>
    /// Health as a share of the most that it can have, <see cref="CharacterEntity.FullHp"/> when it is whole; below 0 for what can't be
    /// hurt.
    /// </summary>
    public virtual int Health { get => -1; set { } }

    /// <summary>The properties that count when it is hit.</summary>
    public virtual Dictionary<PropType, int>? BattleProps => null;

    /// <summary>Four zeros until it is set, which turn nothing.</summary>
    public Quaternion Rot
    {
        get => rot;
        set
        {
            if (!MathUtils.IsValid(value)) throw new ArgumentException("GameEntity Rot.set, rot is nan");
            rot = value;
            OnRotUpdated?.Invoke(this);
        }
    }

    /// <summary>The key of the terrain cell that the entity stands on; -1 for none.</summary>
    public int Grid
    {
        get => grid;
        set
        {
            if (grid == value) return;
            var old = grid;
            grid = value;
            OnTerrainGridUpdated?.Invoke(this, old, value);
        }
    }

    public float DistanceTo(GameEntity other) => Vector3.Distance(Pos, other.Pos);

    /// <summary>The way over the floor to another one.</summary>
    public Vector3 HorizontalOffsetTo(GameEntity other) => (other.Pos - Pos) with { Y = 0 };

    /// <summary>Whether a shape that goes with it touches the middle of another one.</summary>
    public bool Reaches(PhyInfo? shape, GameEntity other) => CollisionMath.Overlaps(shape, Pos, Rot, 1, other.Pos, 0);

    public override void Fields(Serializer w)
    {
        var classId = w.IsReading ? 0 : Info.ClassId;
        w.UInt16(ref classId);
        w.UInt16(ref Id);
        var (newPos, newRot) = (pos, rot);
        w.Vec3(ref newPos);
        w.Quat(ref newRot);
        if (w.IsReading) (Info, Pos, Rot) = (InfoOf(classId), newPos, newRot);
    }

    protected static EntityInfo InfoOf(int classId) =>
        GameEntityManager.Instance.GetEntityInfo(classId) ?? new EntityInfo { ClassId = classId };

    /// <summary>Shows the state on the entity's object.</summary>
    public virtual void Apply()
    {
        WorldObject?.SetPosition(pos);
        WorldObject?.SetRotation(rot);
    }

    public virtual void ClearListener()
    {
        OnPosUpdated = OnRotUpdated = null;
        OnTerrainGridUpdated = null;
    }
}

public static class GameEntityExtensions
{
    /// <summary>None when there are none.</summary>
    public static T? NearestTo<T>(this IEnumerable<T> entities, GameEntity other) where T : GameEntity =>
        entities.MinBy(entity => Vector3.DistanceSquared(entity.Pos, other.Pos));
}
