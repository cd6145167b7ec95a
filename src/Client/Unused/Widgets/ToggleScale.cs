using System.Numerics;
using Engine;

namespace Client;

/// <summary>Changes the scale of an object while a toggle is on.</summary>
public sealed class ToggleScale : ToggleMember
{
    public float myActiveScale = 1, myDeactiveScale = 1;
    public SceneObject myTarget;

    public override void SetValue(bool isOn) => myTarget.LocalScale = new Vector3(isOn ? myActiveScale : myDeactiveScale);
}
