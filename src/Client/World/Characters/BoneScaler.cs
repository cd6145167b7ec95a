using Engine;

namespace Client;

/// <summary>Keeps a bone at a size of its own, whatever the animation says.</summary>
public sealed class BoneScaler : Component
{
    float shown = 1;

    public float myScale = 1;

    protected override void LateFrame()
    {
        if (myScale == 1 && shown == 1) return;
        shown = myScale;
        Obj.LocalScale = new(myScale);
    }
}
