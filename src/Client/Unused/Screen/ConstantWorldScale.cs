using System.Numerics;
using Engine;

namespace Client;

/// <summary>Keeps a thing equally large in the world, however large what holds it is.</summary>
public sealed class ConstantWorldScale : Component
{
    public float myConstantScale = 0.003835311f;

    protected override void WhenStarted() =>
        Obj.LocalScale = new Vector3(Obj.Parent == null ? 1 : myConstantScale / Obj.Parent.WorldScale.X);
}
