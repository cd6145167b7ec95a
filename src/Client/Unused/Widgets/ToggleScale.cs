using System.Numerics;
using Engine;

namespace Client;

/// <summary>Makes an object larger or smaller while a toggle is on.</summary>
public sealed class ToggleScale : ToggleMember
{
    public float myActiveScale = 1, myDeactiveScale = 1;
    public SceneObject myTarget;

    public override void SetValue(bool isOn) => myTarget.LocalScale = new Vector3(isOn ? myActiveScale : myDeactiveScale);
}
