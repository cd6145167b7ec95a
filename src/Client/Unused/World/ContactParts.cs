using System.Numerics;
using Engine;

namespace Client;

/// <summary>Raises an event when a solid collider touches its object.</summary>
public sealed class ColHandler : Component, IContactListener
{
    /// <summary>Raised with this object, the other one and the point of contact.</summary>
    public event Action<SceneObject, SceneObject, Vector3>? OnCollision;

    void IContactListener.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (!own.Trigger && !other.Trigger) OnCollision?.Invoke(Obj, other.Obj, point);
    }
}

/// <summary>Sends messages to the parent object when a collider enters or leaves its trigger.</summary>
public sealed class ColToParent : Component, IContactListener
{
    public string myFuncName = "", myExitFuncName = "";

    void IContactListener.TouchBegun(Collider own, Collider other, Vector3 point) => SendToParent(myFuncName, own, other);
    void IContactListener.TouchEnded(Collider own, Collider other) => SendToParent(myExitFuncName, own, other);

    void SendToParent(string message, Collider own, Collider other)
    {
        if (own.Trigger && message != "") Obj.Parent?.Send(message, other);
    }
}

/// <summary>Raises events when a collider enters or leaves its trigger.</summary>
public sealed class TriggerEnterHandler : Component, IContactListener
{
    public event Action<TriggerEnterHandler, Collider>? OnTriggerEnterEvent, OnTriggerExitEvent;

    void IContactListener.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (own.Trigger) OnTriggerEnterEvent?.Invoke(this, other);
    }

    void IContactListener.TouchEnded(Collider own, Collider other)
    {
        if (own.Trigger) OnTriggerExitEvent?.Invoke(this, other);
    }
}

/// <summary>
/// Notifies the triggers that contain its object when the object is disabled. Otherwise, they wouldn't notice that it has left.
/// </summary>
public sealed class TriggerExitWhileDisable : Component, IContactListener
{
    readonly List<Collider> myColList = [];

    public Collider myCollider;

    void IContactListener.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (other.Trigger) myColList.Add(other);
    }

    void IContactListener.TouchEnded(Collider own, Collider other) => myColList.Remove(other);

    protected override void WhenDisabled()
    {
        foreach (var trigger in myColList)
            if (trigger.IsAlive() && trigger.IsEnabledInTree())
                foreach (var owner in trigger.Obj.GetAll<IContactListener>()) owner.TouchEnded(trigger, myCollider);
        myColList.Clear();
    }
}
