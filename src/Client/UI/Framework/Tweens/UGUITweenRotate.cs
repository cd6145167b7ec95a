using System.Numerics;
using Engine;

namespace Client;

/// <summary>Tween of the rotation of its object, in degrees about each axis. From 0 to 360 is a full turn.</summary>
public sealed class UGUITweenRotate : UGUIValueTweener<Vector3>
{
    public override Vector3 value { get => Obj.LocalAngles; set => Obj.LocalAngles = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = Vector3.Lerp(from, to, Math.Clamp(factor, 0, 1));

    public static UGUITweenRotate Begin(SceneObject go, float duration, Quaternion rotation) =>
        Begin<UGUITweenRotate>(go, duration, Base.Space.ToEulerAngles(rotation));
}
