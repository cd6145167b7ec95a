using System.Numerics;
using Engine;

namespace Client;

/// <summary>Tween of the scale of its object.</summary>
public sealed class UGUITweenScale : UGUIValueTweener<Vector3>
{
    public UGUITweenScale() => from = to = Vector3.One;

    /// <summary>Not used by this game, but templates may set it.</summary>
    public bool updateTable;

    /// <summary>The same as <see cref="value"/>.</summary>
    public Vector3 scale { get => value; set => this.value = value; }

    public override Vector3 value { get => Obj.LocalScale; set => Obj.LocalScale = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    public static UGUITweenScale Begin(SceneObject go, float duration, Vector3 scale) => Begin<UGUITweenScale>(go, duration, scale);
}
