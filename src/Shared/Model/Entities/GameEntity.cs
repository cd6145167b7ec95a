using System.Numerics;

namespace Common;

/// <summary>
/// An entity in a match. It is both the record that the server sends and the live model that an object in the world displays. A new record
/// can be read into an existing entity, which keeps its listeners and its object.
/// </summary>
public abstract partial class GameEntity : MySerializable
{
    Vector3 pos;
    Quaternion rot;
    int grid = -1;

    public event Action<GameEntity>? OnPosUpdated, OnRotUpdated;

    /// <summary>Passes the old and the new cell.</summary>
    public event Action<GameEntity, int, int>? OnTerrainGridUpdated;

    /// <summary>The settings of the entity's class. If the class of a received entity is unknown, they only contain its id.</summary>
    public EntityInfo Info;

    /// <summary>Id of the entity within its match, 0 to 65535.</summary>
    public int Id;

    public Game? Game;

    /// <summary>The object in the world that displays the entity.</summary>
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
    /// Health as a fraction of the entity's maximum; <see cref="CharacterEntity.FullHp"/> is full health. Negative for entities that can't
    /// be damaged.
    /// </summary>
    public virtual int Health { get => -1; set { } }

    /// <summary>The properties that affect hits on the entity.</summary>
    public virtual Dictionary<PropType, int>? BattleProps => null;

    /// <summary>All zeros until it is set, which has the same effect as no rotation.</summary>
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

    /// <summary>Key of the terrain cell on which the entity stands; -1 for none.</summary>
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

    /// <summary>Returns the offset to another entity, ignoring the height.</summary>
    public Vector3 HorizontalOffsetTo(GameEntity other) => (other.Pos - Pos) with { Y = 0 };

    /// <summary>Whether a shape attached to this entity touches the centre of another one.</summary>
    public bool Reaches(PhyInfo? shape, GameEntity other) => CollisionMath.Overlaps(shape, Pos, Rot, 1, other.Pos, 0);

    public override void Fields(Serializer w)
    {
        var classId = w.IsReading ? 0 : Info.ClassId;
        w.UInt16(ref classId);
        w.UInt16(ref Id);
        var (newPos, newRot) = (pos, rot);
        w.Vec3(ref newPos);
        w.Quat(ref newRot);
        if (w.IsReading) (Info, Pos, Rot) = (GetInfo(classId), newPos, newRot);
    }

    protected static EntityInfo GetInfo(int classId) =>
        GameEntityManager.Instance.GetEntityInfo(classId) ?? new EntityInfo { ClassId = classId };

    /// <summary>Updates the entity's world object to the current state.</summary>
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
    /// <summary>Returns the entity that is nearest to another one, or null if there are none.</summary>
    public static T? NearestTo<T>(this IEnumerable<T> entities, GameEntity other) where T : GameEntity =>
        entities.MinBy(entity => Vector3.DistanceSquared(entity.Pos, other.Pos));
}
