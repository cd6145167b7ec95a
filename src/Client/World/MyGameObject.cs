using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows an entity of the match. <see cref="GameObjectManager"/> creates the object from the template of the entity's class, links it to
/// the entity and starts it. When the object is removed from the match, it remains for a moment while it disappears.
/// </summary>
public abstract class MyGameObject : Component, IWorldObject
{
    /// <summary>How long the object remains after it has been removed from the match, in seconds.</summary>
    public float myDestroyDelay = 2;

    public event Action<MyGameObject>? OnDestroyEvent, OnRemove, OnVisibleUpdated;

    /// <summary>Raised when the object starts, and again whenever the client receives the full match state.</summary>
    public event Action<MyGameObject>? OnStart;

    public GameEntity? myEntity { get; set; }
    public bool myDestroying { get; set; }
    public bool HasStart { get; private set; }

    /// <summary>The entity class for which the template is made.</summary>
    public abstract int myClassId { get; }

    public virtual bool Visible => true;

    public virtual void DoStart()
    {
        HasStart = true;
        OnStart?.Invoke(this);
    }

    public virtual void DoRemove(bool immediate)
    {
        myDestroying = true;
        Obj.Destroy(immediate ? 0 : myDestroyDelay);
        OnRemove?.Invoke(this);
    }

    protected override void WhenDestroyed()
    {
        if (myEntity != null && myEntity.WorldObject == this) myEntity.WorldObject = null;
        OnDestroyEvent?.Invoke(this);
    }

    public virtual void ClearListener() => OnStart = OnRemove = null;

    protected void FireVisibleUpdated() => OnVisibleUpdated?.Invoke(this);

    // ---- interface for the shared model

    int IWorldObject.ClassId => myClassId;
    GameEntity? IWorldObject.Entity { get => myEntity; set => myEntity = value; }

    public virtual void SetPosition(Vector3 pos) => Obj.Position = pos;
    public virtual void SetRotation(Quaternion rot) => Obj.Rotation = rot;

    public virtual void RefreshActions(ActionHandler? handler)
    {
        if ((this as IActionAgentObject)?.GetActionAgent() is not { } agent) return;
        agent.myHandler = handler;
        agent.RefreshActions();
    }

    void IWorldObject.DoAction(ActionEntity action) => (this as IActionAgentObject)?.GetActionAgent().DoAction(action);

    public virtual void DoApply() { }
    public virtual void SetGrassState(GrassState state) { }
    public virtual void SetScale(float scale) { }

    public virtual void DoWear(IWorldObject? character) { }
    public virtual void ShowGoods() { }
    public virtual void SetSource(IWorldObject? source) { }
}
