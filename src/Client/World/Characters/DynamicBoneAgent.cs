/*
 * Lets the spring bones run only while the quality level allows it and the body is visible. Each
 * condition has its own flag, which its own event updates, and UpdateBones combines the two.
 */
using Engine;

namespace Client;

/// <summary>Makes ears and tails swing while they are visible, if the quality level allows it.</summary>
public sealed class DynamicBoneAgent : Component
{
    Renderer? bodyRenderer;
    bool myEnable, myVisible;

    public MyCharacter myCharacter;
    public List<SpringBone> myDynamicBones;

    protected override void WhenStarted()
    {
        bodyRenderer = Obj.FindInChildren<SkinnedMeshRenderer>();
        // Without a renderer no visibility event can arrive, so the body then counts as visible.
        myVisible = bodyRenderer?.IsVisible ?? true;
        bodyRenderer?.VisibleChanged += SetVisible;
        this.Listen(SettingManager.Instance, nameof(SettingManager.OnQualityChanged), UpdateQuality);
        // The listener only hears of later changes, so the current level is applied here.
        UpdateQuality();
    }

    protected override void WhenDestroyed()
    {
        bodyRenderer?.VisibleChanged -= SetVisible;
    }

    void SetVisible(bool visible)
    {
        myVisible = visible;
        UpdateBones();
    }

    void UpdateQuality()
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
