using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>What the buttons do, and where an aimed skill will land while its button is held.</summary>
partial class MyControlManager
{
    SkillInfo? myAimSkill;
    Vector3 myAimDir, myAimPos;
    float myAimRangeScale = 1;
    Routine? mySkillUpCoro;

    /// <summary>Whether the button of something that has to be aimed is held.</summary>
    public bool myIsAim { get; private set; }

    /// <summary>The place that is aimed at, or that of the own character.</summary>
    public Vector3 GetAimPos() => myIsAim ? myAimPos : MeManager.MainCharacter!.Obj.Position;

    /// <summary>Lets the buttons of attack, throw and weapon do what they usually do.</summary>
    public void AddBtnEvent()
    {
        RemoveBtnEvent();
        OnBtnAUp += ControlManager_OnBtnAUp;
        OnBtnADown += ControlManager_OnBtnADown;
        OnBtnBUp += ControlManager_OnBtnBUp;
        OnBtnBDown += ControlManager_OnBtnBDown;
        OnBtnBDrag += ControlManager_OnBtnBDrag;
        OnBtnCDown += ControlManager_OnBtnCDown;
    }

    public void RemoveBtnEvent()
    {
        OnBtnAUp -= ControlManager_OnBtnAUp;
        OnBtnADown -= ControlManager_OnBtnADown;
        OnBtnBUp -= ControlManager_OnBtnBUp;
        OnBtnBDown -= ControlManager_OnBtnBDown;
        OnBtnBDrag -= ControlManager_OnBtnBDrag;
        OnBtnCDown -= ControlManager_OnBtnCDown;
    }

    // waits for SkillPanel: a drag of its buttons A and B gives the direction
    static bool IsDragged => false;

    void ControlManager_OnBtnADown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoThrowBtnDown(GetCurRotation(pointer, false));
    }

    void ControlManager_OnBtnAUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter != null) Me.DoThrowBtnUp(GetCurRotation(pointer, IsDragged), IsDragged, canceled);
    }

    void ControlManager_OnBtnBDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter is not { } me) return;
        Me.DoAttackBtnDown(GetCurRotation(pointer, IsDragged));
        if (me.myEquipAgent.myWeapon?.myWeaponEntity is not { } weapon
            || GameEntityManager.Instance.GetEntityInfo(weapon.GetSkillId()) is not SkillInfo { NeedAim: true } skill) return;
        var props = Formula.MergeKitProp(me.GetBattlePropDict(), weapon.KitPropDict);
        StartAim(skill, Formula.GetFloatProp(props, PropType.JumpDistanceScale) * weapon.Scale);
    }

    void ControlManager_OnBtnBUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter == null) return;
        if (myIsAim)
        {
            myIsAim = false;
            Me.DoAttackBtnAimUp(myAimPos, canceled);
        }
        else Me.DoAttackBtnUp(GetCurRotation(pointer, IsDragged), IsDragged, canceled);
    }

    void ControlManager_OnBtnBDrag(PointerEvent? pointer)
    {
        if (myIsAim && pointer != null) myAimDir = AdjustDirByCamera(JoystickTurnMsg.Offset(pointer)) * myAimScale;
    }

    void ControlManager_OnBtnCDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.TrySwitchWeapon();
    }

    void MyControlManager_OnBtnActionDown(PointerEvent? pointer) => Me.DoActionBtnDown();
    void MyControlManager_OnBtnActionUp(PointerEvent? pointer) => Me.DoActionBtnUp();

    void ControlManager_OnBtnAimAttackDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoAimAttackBtnDown();
    }

    void ControlManager_OnBtnAimAttackUp(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoAimAttackBtnUp();
    }

    void ControlManager_OnBtnAimExit(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoAimExit();
    }

    // ---- skills

    void MyControlManager_OnSkillDown(PointerEvent? pointer, int skillIndex)
    {
        if (MeManager.MainCharacter is not { } me) return;
        Me.DoSkillBtnDown(GetCurRotation(pointer, false), skillIndex);
        var skill = (SkillInfo)GameEntityManager.Instance.GetEntityInfo(me.myCharacterEntity!.CharacterInfo.SkillList[skillIndex])!;
        if (!skill.NeedAim) return;
        StartAim(skill, me.GetScale());
        if (skill.MaxAimTime > 0) mySkillUpCoro = Run(DelaySkillUp(skill.MaxAimTime, skillIndex));
    }

    void MyControlManager_OnSkillUp(PointerEvent? pointer, int skillIndex, bool isDrag, bool canceled)
    {
        mySkillUpCoro?.Stop();
        mySkillUpCoro = null;
        if (MeManager.MainCharacter == null) return;
        if (myIsAim)
        {
            myIsAim = false;
            if (!canceled) Me.DoSkillBtnAimUp(myAimPos, skillIndex);
        }
        else Me.DoSkillBtnUp(GetCurRotation(pointer, isDrag), skillIndex, isDrag, canceled);
    }

    void MyControlManager_OnSkillDrag(Vector3 offset, int skillIndex)
    {
        if (myIsAim) myAimDir = AdjustDirByCamera(offset) * myAimScale;
    }

    /// <summary>Releases an aimed skill by itself.</summary>
    public IEnumerator DelaySkillUp(float time, int skillIndex)
    {
        yield return Wait.Seconds(time);
        MyControlManager_OnSkillUp(null, skillIndex, false, false);
    }

    // ---- aiming

    void StartAim(SkillInfo skill, float rangeScale) =>
        (myIsAim, myAimSkill, myAimDir, myAimPos, myAimRangeScale) = (true, skill, Vector3.Zero, MeManager.MainCharacter!.Obj.Position, rangeScale);

    protected override void LateFrame()
    {
        if (!myIsAim || MeManager.MainCharacter is not { } me) return;
        var (least, most) = (myAimSkill!.MinAimDist * myAimRangeScale, myAimSkill.MaxAimDist > 0 ? myAimSkill.MaxAimDist * myAimRangeScale : float.MaxValue);
        var length = myAimDir.Length();
        if (length < least || length > most) myAimDir = Space.Normal(myAimDir) * MathF.Max(least, MathF.Min(length, most));
        myAimPos = me.Obj.Position + myAimDir;
    }
}
