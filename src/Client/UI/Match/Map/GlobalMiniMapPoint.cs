using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>A point for an entity of the match, or for an object that has no entity.</summary>
public class GlobalMiniMapPoint : MiniMapObjectPoint
{
    /// <summary>Whether the point rotates with its target.</summary>
    public bool myHasRot;

    public GameEntity? Entity { get; private set; }
    public SceneObject? Object { get; private set; }

    protected override SceneObject? Target => Entity != null ? Entity.GameObject?.Obj : Object;

    public void Init(GameEntity entity) => Entity = entity;
    public void Init(SceneObject obj) => Object = obj;

    public override Quaternion GetRealWorldRot() => myHasRot && Target.IsAlive() ? Target.Rotation : Quaternion.Identity;
}
