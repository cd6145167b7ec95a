using System.Numerics;
using Engine;

namespace Client;

/// <summary>Tells when something solid touches its object.</summary>
public sealed class ColHandler : Component, IContact
{
    /// <summary>Gets its own object, the other one and the point.</summary>
    public event Action<SceneObject, SceneObject, Vector3>? OnCollision;

    void IContact.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (!own.Trigger && !other.Trigger) OnCollision?.Invoke(Obj, other.Obj, point);
    }
}

/// <summary>Passes on to the object above who comes into its trigger and leaves it, by messages.</summary>
public sealed class ColToParent : Component, IContact
{
    public string myFuncName = "", myExitFuncName = "";

    void IContact.TouchBegun(Collider own, Collider other, Vector3 point) => Tell(myFuncName, own, other);
    void IContact.TouchEnded(Collider own, Collider other) => Tell(myExitFuncName, own, other);

    void Tell(string message, Collider own, Collider other)
    {
        if (own.Trigger && message != "") Obj.Parent?.Send(message, other);
    }
}

/// <summary>Tells who comes into its trigger and leaves it.</summary>
public sealed class TriggerEnterHandler : Component, IContact
{
    public event Action<TriggerEnterHandler, Collider>? OnTriggerEnterEvent, OnTriggerExitEvent;

    void IContact.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (own.Trigger) OnTriggerEnterEvent?.Invoke(this, other);
    }

    void IContact.TouchEnded(Collider own, Collider other)
    {
        if (own.Trigger) OnTriggerExitEvent?.Invoke(this, other);
    }
}

/// <summary>
/// Tells the triggers in which its object stands that it has left them when it is switched off. By themselves they hear nothing of that.
/// </summary>
public sealed class TriggerExitWhileDisable : Component, IContact
{
    readonly List<Collider> myColList = [];

    public Collider myCollider;

    void IContact.TouchBegun(Collider own, Collider other, Vector3 point)
    {
        if (other.Trigger) myColList.Add(other);
    }

    void IContact.TouchEnded(Collider own, Collider other) => myColList.Remove(other);

    protected override void WhenDisabled()
    {
        foreach (var trigger in myColList)
            if (trigger.IsAlive() && trigger.IsInPlay())
                foreach (var owner in trigger.Obj.GetAll<IContact>()) owner.TouchEnded(trigger, myCollider);
        myColList.Clear();
    }
}
