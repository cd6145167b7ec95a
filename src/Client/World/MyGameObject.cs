using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows an entity of the match. <see cref="GameObjectManager"/> makes it from the template of the entity's class, binds both to each other
/// and starts it; taken out of the match, it stays for the moment that it needs to vanish.
/// </summary>
public abstract class MyGameObject : Component, IWorldObject
{
    /// <summary>Seconds for which the object is still seen after it was removed.</summary>
    public float myDestroyDelay = 2;

    public event Action<MyGameObject>? OnDestroyEvent, OnRemove, OnVisibleUpdated;

    /// <summary>Raised at each start: a new record of the match starts its objects again.</summary>
    public event Action<MyGameObject>? OnStart;

    public GameEntity? myEntity { get; set; }
    public bool myDestroying { get; set; }
    public bool HasStart { get; private set; }

    /// <summary>The class of the entities that the template is made for.</summary>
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

    // ---- what the shared model asks for

    int IWorldObject.ClassId => myClassId;
    Vector3 IWorldObject.Position => Obj.Position;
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
