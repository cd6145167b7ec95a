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
