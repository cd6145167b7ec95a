using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>A point on the mini map. Subclasses specify its position and whether it is visible.</summary>
public abstract class MiniMapPoint : Component
{
    /// <summary>
    /// Points with a higher priority are drawn above the others. If the priorities are equal, newer points are drawn above older ones.
    /// </summary>
    public int myPrioroity;

    /// <summary>Whether the point never moves. Its position is updated only when points are added or removed.</summary>
    public bool myStatic;

    /// <summary>Unique number, which is never reused for another point.</summary>
    public int Index { get; internal set; }

    public virtual void Refresh() { }
    public virtual bool CanShow() => true;
    public virtual Vector3 GetRealWorldPos() => Vector3.Zero;
    public virtual Quaternion GetRealWorldRot() => Quaternion.Identity;
}

/// <summary>A point that follows an object in the world.</summary>
public abstract class MiniMapObjectPoint : MiniMapPoint
{
    /// <summary>The object to follow. Without one, the point is hidden.</summary>
    protected abstract SceneObject? Target { get; }

    public override bool CanShow() => Target.IsAlive();
    public override Vector3 GetRealWorldPos() => Target.OrNull()?.Position ?? Vector3.Zero;
}

/// <summary>The fog around a zone that shrinks. Its image has a clear circle with a radius of one unit.</summary>
public sealed class MiniMapFogPoint : GlobalMiniMapPoint
{
    protected override void EachFrame()
    {
        if (Entity is ReduceRegionEntity { ReduceRegionInfo.PhyInfo: PhyCircleInfo circle } zone)
            Obj.LocalScale = new(MiniMapUI.Instance!.myScale * circle.Radius * zone.CurrentScale);
    }
}

/// <summary>The point of a plane that crosses the map.</summary>
public sealed class SupplyPlanesMiniMapPoint : GlobalMiniMapPoint
{
    public override Quaternion GetRealWorldRot() => Target.OrNull()?.Rotation ?? Quaternion.Identity;
}

/// <summary>The point of the bomb, or of the tool to disarm it. Only the team that may know its position sees it.</summary>
public sealed class MiniMapC4Point : MiniMapObjectPoint
{
    public RoleType myRoleType;

    public Accessory? Accessory { get; private set; }

    protected override SceneObject? Target => Accessory.IsAlive() ? Accessory.myOwner?.Obj ?? Accessory.Obj : null;

    public void Init(Accessory accessory) => Accessory = accessory;
    public override bool CanShow() => base.CanShow() && (MeManager.MainGame as GameTeamC4)?.GetRoleType(MeManager.Faction) == myRoleType;
}

/// <summary>The point of the top star carrier in the team that has enough stars to win.</summary>
public sealed class MinimapStarPoint : MiniMapObjectPoint
{
    protected override SceneObject? Target =>
        MeManager.MainGame is GameTeamStar game ? GameObjectManager.Instance?.GetObject(game.CompleteCharacterId)?.Obj : null;
}

/// <summary>The point of the exit from the practice area.</summary>
public sealed class MiniMapNoviceTrainingOutGatePoint : MiniMapObjectPoint
{
    SceneObject? gate;

    protected override SceneObject? Target => gate;
    public void Init(SceneObject obj) => gate = obj;
}
