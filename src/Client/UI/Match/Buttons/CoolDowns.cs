using Common;
using Engine;

namespace Client;

/// <summary>
/// The cooldown of a weapon or skill. It is computed from the start time, so that the remaining time is correct even if the element appears
/// later. Cooldowns below one second aren't shown.
/// </summary>
public sealed class CDImage : Component
{
    const float MinShownSeconds = 1;

    Weapon? myWeapon;
    MyCharacter? myCharacter;
    int mySkillId = -1;
    long myLastSkillTime;
    float myCd;

    public CDBarBase myCDBar;

    /// <summary>Shown while there is no cooldown.</summary>
    public SceneObject? myCanPressEffect;

    /// <summary>Created once when a cooldown ends.</summary>
    public SceneObject? myCDFullEffect;
    public SceneObject? myEffectSlot;

    public void Init(Weapon? weapon)
    {
        this.StopListening(myWeapon);
        myWeapon = weapon;
        if (weapon == null)
        {
            HandleOnCd(0);
            return;
        }
        this.Listen(weapon, nameof(weapon.OnCd), HandleOnWeaponCd);
        HandleOnWeaponCd(weapon, weapon.GetCDRemain());
    }

    /// <param name="index">Index in the character's skill list.</param>
    public void Init(MyCharacter? character, int index)
    {
        this.StopListening(myCharacter);
        myCharacter = character;
        mySkillId = character?.myCharacterEntity!.CharacterInfo.SkillList[index] ?? -1;
        var cd = character?.GetCd(mySkillId) ?? 0;
        if (cd <= 0)
        {
            HandleOnCd(0);
            return;
        }
        this.Listen(character!, nameof(character.OnCd), HandleOnCharacterCd);
        HandleOnCharacterCd(character!, mySkillId, cd);
    }

    void HandleOnWeaponCd(Weapon weapon, float cd)
    {
        myLastSkillTime = weapon.myWeaponEntity!.LastSkillTime;
        HandleOnCd(cd);
    }

    void HandleOnCharacterCd(MyCharacter character, int skillId, float cd)
    {
        if (skillId != mySkillId) return;
        myLastSkillTime = character.GetLastSkillTime(skillId);
        HandleOnCd(cd);
    }

    void HandleOnCd(float cd)
    {
        myCd = cd < MinShownSeconds ? 0 : cd;
        myCDBar.Init(myCd);
        myCDBar.Obj.Active = myCd > 0;
        myCanPressEffect?.Active = myCd == 0;
    }

    protected override void EachFrame()
    {
        if (myCd <= 0) return;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(myLastSkillTime);
        var hasOwner = myWeapon.IsAlive() || myCharacter.IsAlive();
        if (hasOwner && elapsed < myCd)
        {
            myCDBar.SetValue(elapsed / myCd);
            return;
        }
        HandleOnCd(0);
        if (hasOwner && myCDFullEffect != null) UIUtils.Instantiate(myCDFullEffect, myEffectSlot ?? Obj);
    }
}

/// <summary>A cooldown as a dial with the remaining seconds.</summary>
public sealed class CDCircleImage : CDBarBase
{
    public Image myCdImage;
    public Image? myCdBorder;
    public SceneObject? myPointer;
    public Text myCdLabel;

    public override void SetValue(float fraction)
    {
        myCdImage.Amount = 1 - fraction;
        if (myCdBorder != null)
        {
            myCdBorder.Amount = fraction;
            myCdBorder.Obj.Active = fraction < 1;
        }
        myPointer?.LocalAngles = new(0, 0, -360 * fraction);
        var seconds = (int)MathF.Ceiling(myCd - myCd * fraction);
        if (seconds >= 1) myCdLabel.Content = $"{seconds}";
    }
}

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
