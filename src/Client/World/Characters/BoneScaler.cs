using Engine;

namespace Client;

/// <summary>Overrides the scale that animations give a bone.</summary>
public sealed class BoneScaler : Component
{
    float appliedScale = 1;

    public float myScale = 1;

    protected override void LateFrame()
    {
        if (myScale == 1 && appliedScale == 1) return;
        appliedScale = myScale;
        Obj.LocalScale = new(myScale);
    }
}
