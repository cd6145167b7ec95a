using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Sits on a bone of the character whom its effect is for, as a hat on a head. Its place counts from there. It goes with him.
/// </summary>
[LateOrder(55)]
public sealed class BoneAttachment : Component
{
    /// <summary>Degrees that each thing of a tower leans more than the one below, for each unit a second.</summary>
    const float LeanPerSpeed = 0.7f;

    const float LeanTime = 0.1f;

    /// <summary>Those that stand on each other, the lowest first.</summary>
    static readonly List<BoneAttachment> stackedItems = [];

    SceneObject? bone;
    Vector3 offset, lastBonePos, lean;

    public string myBone = "";

    /// <summary>How high it is, if several of its like make a tower; else 0.</summary>
    public float myHeight;

    protected override void WhenStarted()
    {
        bone = Obj.FindInParents<TriggerInfo>()?.SourceCharacter?.myAttachAgent.getBone(myBone);
        offset = Obj.LocalPosition;
        lastBonePos = bone?.Position ?? default;
        if (myHeight > 0) stackedItems.Add(this);
        LateFrame();
    }

    protected override void WhenDestroyed() => stackedItems.Remove(this);

    protected override void LateFrame()
    {
        if (!bone.IsAlive())
        {
            Obj.Destroy();
            return;
        }
        (Obj.Position, Obj.Rotation) = (bone.ToWorld(offset), bone.Rotation);
        if (myHeight > 0) Stack();
    }

    /// <summary>A tower leans against the way its carrier runs, the more the higher.</summary>
    void Stack()
    {
        if (Time.Delta > 0) lean = Vector3.Lerp(lean, (bone!.Position - lastBonePos) / Time.Delta, 1 - MathF.Exp(-Time.Delta / LeanTime));
        lastBonePos = bone!.Position;
        foreach (var below in stackedItems)
        {
            if (below == this) return;
            if (below.bone != bone) continue;
            Obj.Position += Space.Rotate(Obj.Rotation, new(0, myHeight, 0));
            Obj.Rotation = Space.Rotation(-lean.Z * LeanPerSpeed, 0, lean.X * LeanPerSpeed) * Obj.Rotation;
        }
    }
}
