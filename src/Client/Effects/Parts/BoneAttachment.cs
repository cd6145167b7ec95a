using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>
/// Keeps its object on a bone of the effect's source, such as a hat on a toy's head. The object's position is relative to the bone, and the
/// object is destroyed when the bone is gone.
/// </summary>
[LateOrder(55)]
public sealed class BoneAttachment : Component
{
    /// <summary>How much more each item of a stack leans than the item below it, in degrees for each unit per second.</summary>
    const float LeanPerSpeed = 0.7f;

    const float LeanTime = 0.1f;

    /// <summary>All items that can be stacked, the lowest first.</summary>
    static readonly List<BoneAttachment> stackedItems = [];

    SceneObject? bone;
    Vector3 offset, lastBonePos, lean;

    public string myBone = "";

    /// <summary>Height of the item if several of its kind are stacked on each other; otherwise 0.</summary>
    public float myHeight;

    protected override void WhenStarted()
    {
        var effect = Obj.FindInParents<TriggerInfo>();
        // Toys in windows are models without a character.
        bone = effect?.SourceCharacter is { } character ? character.myAttachAgent.getBone(myBone) : effect?.mySource.Find(myBone);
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

    /// <summary>Puts the item on those below it. A stack leans against the running direction, more so towards the top.</summary>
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
