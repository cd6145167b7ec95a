using System.Numerics;
using Engine;

namespace Client;

/// <summary>An indicator on the ground that looks different when its skill can't be used or is cancelled.</summary>
public sealed class SkillIndicate : Component
{
    CancelSkillRegion? myCancelRegion;
    bool myCanceled, myEnable = true;

    /// <summary>The object whose position and scale define the shape.</summary>
    public SceneObject myRoot;

    /// <summary>Visuals for a usable and an unusable skill, in this order.</summary>
    public SceneObject[] myIndicate = [];

    public bool CanDoSkill => !myCanceled && myEnable;

    public void Init(CancelSkillRegion region)
    {
        this.StopListening(myCancelRegion);
        myCancelRegion = region;
        this.Listen(region, nameof(region.OnSkillCancelStateChanged), (bool canceled) =>
        {
            myCanceled = canceled;
            Show(!canceled);
        });
    }

    public void SetState(bool enable)
    {
        myEnable = enable;
        if (!myCanceled) Show(enable);
    }

    public void SetOffset(Vector3 offset) => myRoot.LocalPosition = offset;
    public void SetScale(Vector3 scale) => myRoot.LocalScale = scale;

    void Show(bool usable) => (myIndicate[0].Active, myIndicate[1].Active) = (usable, !usable);
}
