using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Sits on a bone of the character whom its effect is for, as a hat on a head. Its place counts from there. It goes with him.
/// </summary>
[LateOrder(55)]
public sealed class SitsOnBone : Component
{
    /// <summary>Degrees that each thing of a tower leans more than the one below, for each unit a second.</summary>
    const float Lean = 0.7f;

    const float LeanTime = 0.1f;

    /// <summary>Those that stand on each other, the lowest first.</summary>
    static readonly List<SitsOnBone> towers = [];

    SceneObject? bone;
    Vector3 place, lastPlace, lean;

    public string myBone = "";

    /// <summary>How high it is, if several of its like make a tower; else 0.</summary>
    public float myHeight;

    protected override void WhenStarted()
    {
        bone = Obj.GetAbove<TriggerInfo>()?.SourceCharacter?.myAttachAgent.getBone(myBone);
        place = Obj.LocalPosition;
        lastPlace = bone?.Position ?? default;
        if (myHeight > 0) towers.Add(this);
        LateFrame();
    }

    protected override void WhenDestroyed() => towers.Remove(this);

    protected override void LateFrame()
    {
        if (!bone.IsAlive())
        {
            Obj.Destroy();
            return;
        }
        (Obj.Position, Obj.Rotation) = (bone.ToWorld(place), bone.Rotation);
        if (myHeight > 0) Stack();
    }

    /// <summary>A tower leans against the way its carrier runs, the more the higher.</summary>
    void Stack()
    {
        if (Time.Delta > 0) lean = Vector3.Lerp(lean, (bone!.Position - lastPlace) / Time.Delta, 1 - MathF.Exp(-Time.Delta / LeanTime));
        lastPlace = bone!.Position;
        foreach (var below in towers)
        {
            if (below == this) return;
            if (below.bone != bone) continue;
            Obj.Position += Space.Rotate(Obj.Rotation, new(0, myHeight, 0));
            Obj.Rotation = Space.Rotation(-lean.Z * Lean, 0, lean.X * Lean) * Obj.Rotation;
        }
    }
}
