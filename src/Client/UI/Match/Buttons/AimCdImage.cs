using Common;
using Engine;

namespace Client;

/// <summary>Shows when an aimed weapon can shoot again.</summary>
public sealed class AimCdImage : Component
{
    WeaponAim? myWeapon;
    SceneObject? myEffect;
    float myCd;

    /// <summary>Whether a cooldown has been shown, so that its end plays the ready animation.</summary>
    bool myCurrentCd;

    public Image myCdImage;
    public Animator? myAnimator;
    public string myCdAnim = "cd", myReadyAnim = "ready";
    public SceneObject? myAttackEffectPrefab;

    public void Init(WeaponAim weapon)
    {
        this.StopListening(myWeapon);
        myWeapon = weapon;
        myCurrentCd = false;
        this.Listen(weapon, nameof(weapon.OnCd), (Weapon _, float cd) => { myCd = cd; });
        myCd = SkillInfo.Find(weapon.myWeaponAimEntity!.AimInfo.AimSkillId)?.Cd ?? 0;
        UpdateVisible();
        this.StopListening(MeManager.Instance);
        this.Listen(MeManager.Instance, nameof(MeManager.OnAimSkillResponse), MeManager_Instance_OnAimSkillResponse);
    }

    void UpdateVisible() => myCdImage.Obj.Active = myWeapon!.CanDoSkill();

    protected override void EachFrame()
    {
        if (myCd <= 0 || !myWeapon.IsAlive()) return;
        var fraction = TimeManager.Instance.CalcTimeElapsed(myWeapon.myWeaponEntity!.LastSkillTime) / myCd;
        myCdImage.Amount = MathF.Min(fraction, 1);
        if (fraction < 1)
        {
            myCurrentCd = true;
            return;
        }
        myCd = 0;
        if (myCurrentCd) myAnimator?.CrossFade(myReadyAnim, 0);
        myCurrentCd = false;
    }

    void MeManager_Instance_OnAimSkillResponse(GameResponseData? reply, int errCode)
    {
        if (!Obj.ActiveInTree) return;
        if (errCode == ErrCode.SKILL_CD) myAnimator?.CrossFade(myCdAnim, 0);
        if (errCode != 0) return;
        if (myAttackEffectPrefab != null && FollowCameraController.Instance is { } camera)
            myEffect = TriggerManager.Play(myAttackEffectPrefab, camera.Obj);
        UpdateVisible();
    }

    protected override void WhenDisabled()
    {
        if (myEffect.IsAlive()) TriggerManager.EndTrigger(myEffect);
        myEffect = null;
    }
}
