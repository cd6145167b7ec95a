using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Something on the mini map. An heir says where it is, and whether it is to be seen now.</summary>
public abstract class MiniMapPoint : Component
{
    /// <summary>Points of higher numbers lie above the others, among equal ones the newer above the older.</summary>
    public int myPrioroity;

    /// <summary>Never moves: it is placed anew only when points come or go.</summary>
    public bool myStatic;

    /// <summary>Never used again for another point.</summary>
    public int Index { get; internal set; }

    public virtual void Refresh() { }
    public virtual bool CanShow() => true;
    public virtual Vector3 GetRealWorldPos() => Vector3.Zero;
    public virtual Quaternion GetRealWorldRot() => Quaternion.Identity;
}

/// <summary>A point for an object of the world.</summary>
public abstract class MiniMapObjectPoint : MiniMapPoint
{
    /// <summary>Without it, the point hides.</summary>
    protected abstract SceneObject? Target { get; }

    public override bool CanShow() => Target.IsAlive();
    public override Vector3 GetRealWorldPos() => Target.OrNull()?.Position ?? Vector3.Zero;
}

/// <summary>A point for anything: an entity of the match, or an object that belongs to none.</summary>
public class GlobalMiniMapPoint : MiniMapObjectPoint
{
    /// <summary>Whether it turns with what it stands for.</summary>
    public bool myHasRot;

    public GameEntity? Entity { get; private set; }
    public SceneObject? Object { get; private set; }

    protected override SceneObject? Target => Entity != null ? Entity.GameObject?.Obj : Object;

    public void Init(GameEntity entity) => Entity = entity;
    public void Init(SceneObject obj) => Object = obj;

    public override Quaternion GetRealWorldRot() => myHasRot && Target.IsAlive() ? Target.Rotation : Quaternion.Identity;
}

/// <summary>A plane that crosses the map.</summary>
public sealed class SupplyPlanesMiniMapPoint : GlobalMiniMapPoint
{
    public override Quaternion GetRealWorldRot() => Target.OrNull()?.Rotation ?? Quaternion.Identity;
}

/// <summary>The bomb or the tool against it, for the side that may know where it is.</summary>
public sealed class MiniMapC4Point : MiniMapObjectPoint
{
    public RoleType myRoleType;

    public Accessory? Accessory { get; private set; }

    protected override SceneObject? Target => Accessory.IsAlive() ? Accessory.myOwner?.Obj ?? Accessory.Obj : null;

    public void Init(Accessory accessory) => Accessory = accessory;
    public override bool CanShow() => base.CanShow() && (MeManager.MainGame as GameTeamC4)?.GetRoleType(MeManager.Faction) == myRoleType;
}

/// <summary>Whoever has enough stars.</summary>
public sealed class MinimapStarPoint : MiniMapObjectPoint
{
    protected override SceneObject? Target =>
        MeManager.MainGame is GameTeamStar game ? GameObjectManager.Instance?.GetObject(game.CompleteCharacterId)?.Obj : null;
}

/// <summary>The way out of the playroom.</summary>
public sealed class MiniMapNoviceTrainingOutGatePoint : MiniMapObjectPoint
{
    SceneObject? gate;

    protected override SceneObject? Target => gate;
    public void Init(SceneObject obj) => gate = obj;
}
