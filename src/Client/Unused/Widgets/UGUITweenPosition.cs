using System.Numerics;
using Engine;

namespace Client;

/// <summary>Moves its object, relative to its parent or in the world.</summary>
public sealed class UGUITweenPosition : UGUIValueTweener<Vector3>
{
    public bool worldSpace;

    public override Vector3 value
    {
        get => worldSpace ? Obj.Position : Obj.LocalPosition;
        set
        {
            if (worldSpace) Obj.Position = value;
            else Obj.LocalPosition = value;
        }
    }

    /// <summary>The same as <see cref="value"/>.</summary>
    public Vector3 position { get => value; set => this.value = value; }

    protected override void OnUpdate(float factor, bool isFinished) => value = from * (1 - factor) + to * factor;

    public static UGUITweenPosition Begin(SceneObject go, float duration, Vector3 position) =>
        Begin<UGUITweenPosition>(go, duration, position);
}
