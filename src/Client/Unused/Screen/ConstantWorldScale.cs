using System.Numerics;
using Engine;

namespace Client;

/// <summary>Keeps an object's size in the world constant, whatever the scale of its parent is.</summary>
public sealed class ConstantWorldScale : Component
{
    public float myConstantScale = 0.003835311f;

    protected override void WhenStarted() =>
        Obj.LocalScale = new Vector3(Obj.Parent == null ? 1 : myConstantScale / Obj.Parent.WorldScale.X);
}
