using System.Numerics;
using Engine;

namespace Client;

/// <summary>Sits on a bone of the character whom its effect is for, as a hat on a head. Its place counts from there. It goes with him.</summary>
[LateOrder(55)]
public sealed class SitsOnBone : Component
{
    SceneObject? bone;
    Vector3 place;

    public string myBone = "";

    protected override void WhenStarted()
    {
        bone = Obj.GetAbove<TriggerInfo>()?.SourceCharacter?.myAttachAgent.getBone(myBone);
        place = Obj.LocalPosition;
        LateFrame();
    }

    protected override void LateFrame()
    {
        if (bone.IsAlive()) (Obj.Position, Obj.Rotation) = (bone.ToWorld(place), bone.Rotation);
        else Obj.Destroy();
    }
}
