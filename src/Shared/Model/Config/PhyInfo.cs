using System.Numerics;
using System.Text.Json.Serialization;

namespace Common;

/// <summary>
/// A collision shape on the ground that reaches from the height Buttom up to Top. In configuration files, ShapeType selects the subclass.
/// </summary>
[JsonPolymorphic(TypeDiscriminatorPropertyName = nameof(ShapeType))]
[JsonDerivedType(typeof(PhyCircleInfo), nameof(PhyShapeType.Circle))]
[JsonDerivedType(typeof(PhyPolygonInfo), nameof(PhyShapeType.Polygon))]
[JsonDerivedType(typeof(PhyRectInfo), nameof(PhyShapeType.Rect))]
public class PhyInfo
{
    public PhyShapeType ShapeType;
    public ColliderGroup Group;
    public float Buttom, Top;

    public virtual PhyInfo Clone() => (PhyInfo)MemberwiseClone();
}

public class PhyCircleInfo : PhyInfo
{
    public PhyCircleInfo() => ShapeType = PhyShapeType.Circle;

    public Vector2 Center;
    public float Radius;
}

public class PhyPolygonInfo : PhyInfo
{
    public PhyPolygonInfo() => ShapeType = PhyShapeType.Polygon;

    public Vector2[] Vecties = [];

    public override PhyInfo Clone()
    {
        var copy = (PhyPolygonInfo)MemberwiseClone();
        copy.Vecties = [.. Vecties];
        return copy;
    }
}

public class PhyRectInfo : PhyInfo
{
    public PhyRectInfo() => ShapeType = PhyShapeType.Rect;

    /// <summary>Half the width and half the depth.</summary>
    public float Hx, Hy;
    public Vector2 Center;
    public float Angle;
}

public enum PhyShapeType { None, Circle, Polygon, Rect }

public enum ColliderGroup
{
    Character, Weapon, Item, RtBody, RtAttack, Pick, PickCharacter, Brush, LowWall, HighWall, Border, Hole,
    CharacterWarning, Fall, Portal, RtAttackWeapon, RtAttackHook, Drifting, HookWall
}
