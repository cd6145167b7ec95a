using Common;
using Engine;

namespace Client;

/// <summary>Moves the effect's source along with the effect.</summary>
public sealed class AttachSourceTrigger : BaseTrigger
{
    bool hasEnded;

    /// <summary>Which parts of the effect's transform are copied to its source.</summary>
    public bool myAttachPos = true, myAttachRotation, myAttachScale;

    protected override void LateFrame()
    {
        if (mySource.IsAlive()) Place();
        else if (!hasEnded)
        {
            hasEnded = true;
            if (myParentSkill is { } skill) LogUtils.Error($"AttachSourceTrigger end, skill = {skill.GetSkillID()}");
            EndAndDestroy();
        }
    }

    public void OnTriggerEnd()
    {
        if (mySource.IsAlive()) Place();
    }

    void Place()
    {
        if (myAttachPos) mySource.Position = Obj.Position;
        if (myAttachRotation) mySource.Rotation = Obj.Rotation;
        if (myAttachScale) mySource.LocalScale = Obj.LocalScale;
    }
}
