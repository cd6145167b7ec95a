using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A component that positions the effect.</summary>
public abstract class PositionTrigger : BaseTrigger
{
    public event Action? OnPositionSet;

    public bool myPositionSet { get; private set; }

    /// <param name="time">Server time of this position, in milliseconds.</param>
    public virtual void UpdatePos(Vector3 pos, long time) { }

    protected void FirePositionSet()
    {
        myPositionSet = true;
        OnPositionSet?.Invoke();
    }

    /// <summary>Hides the effect while an object is invisible.</summary>
    protected void FollowVisibility(MyGameObject obj)
    {
        if (!obj.Visible) SendVisibility(obj);
        this.Listen(obj, nameof(obj.OnVisibleUpdated), SendVisibility);
    }

    void SendVisibility(MyGameObject obj) => Obj.Send("OnParentVisible", obj.Visible);

    /// <summary>Returns the position and rotation of a named point of an object. <see cref="TriggerHelper"/> lists the names.</summary>
    /// <param name="offset">Relative to the point.</param>
    protected (Vector3 Position, Quaternion Rotation) GetPoint(SceneObject? obj, string name, Vector3 offset)
    {
        var (position, rotation) = (Vector3.Zero, Quaternion.Identity);
        var scale = Vector3.One;
        TriggerHelper.GetTransform(this, obj, name, ref position, ref rotation, ref scale);
        return (position + Space.Rotate(rotation, offset * scale), rotation);
    }
}
