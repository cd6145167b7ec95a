using Engine;

namespace Client;

/// <summary>Lets ears and tails swing where the quality of the picture allows it and as long as somebody sees them.</summary>
public sealed class DynamicBoneAgent : Component
{
    Renderer? seen;
    bool myEnable, myVisible;

    public MyCharacter myCharacter;
    public List<SpringBone> myDynamicBones;

    protected override void WhenStarted()
    {
        seen = Obj.GetBelow<SkinnedMeshRenderer>();
        myVisible = seen?.IsVisible ?? true;
        seen?.VisibleChanged += See;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnQualityChanged), FollowQuality);
        FollowQuality();
    }

    protected override void WhenDestroyed()
    {
        seen?.VisibleChanged -= See;
    }

    void See(bool visible)
    {
        myVisible = visible;
        UpdateBones();
    }

    void FollowQuality()
    {
        myEnable = SettingManager.Instance.QualityLevel switch
        {
            QualityAdjust.LOW => false, QualityAdjust.MID => myCharacter == MeManager.MainCharacter, _ => true,
        };
        UpdateBones();
    }

    void UpdateBones()
    {
        foreach (var bone in myDynamicBones) bone.Enabled = myEnable && myVisible;
    }
}
