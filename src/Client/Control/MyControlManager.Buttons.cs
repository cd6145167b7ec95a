using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Handles the buttons, and computes where an aimed skill will hit.</summary>
partial class MyControlManager
{
    /// <summary>Minimum seconds between automatic weapon switches, so that the server can answer first.</summary>
    const float SwitchInterval = 0.5f;

    /// <summary>Skills whose buttons are held to aim. Each is released once, even if several releases are reported.</summary>
    readonly HashSet<int> aimedSkills = [];

    Routine? mySkillUpCoro;
    double nextSwitchTime;

    /// <summary>Connects the attack, throw and weapon buttons to their default handlers.</summary>
    public void AddBtnEvent()
    {
        RemoveBtnEvent();
        OnBtnAUp += ControlManager_OnBtnAUp;
        OnBtnADown += ControlManager_OnBtnADown;
        OnBtnBUp += ControlManager_OnBtnBUp;
        OnBtnBDown += ControlManager_OnBtnBDown;
        OnBtnCDown += ControlManager_OnBtnCDown;
    }

    public void RemoveBtnEvent()
    {
        OnBtnAUp -= ControlManager_OnBtnAUp;
        OnBtnADown -= ControlManager_OnBtnADown;
        OnBtnBUp -= ControlManager_OnBtnBUp;
        OnBtnBDown -= ControlManager_OnBtnBDown;
        OnBtnCDown -= ControlManager_OnBtnCDown;
    }

    /// <summary>Raises the same events for buttons on the screen as for keys.</summary>
    void ForwardPanelEvents(SkillPanel panel)
    {
        panel.OnBtnADown += pointer => OnBtnADown?.Invoke(pointer);
        panel.OnBtnAUp += (pointer, canceled) => OnBtnAUp?.Invoke(pointer, canceled);
        panel.OnBtnBDown += pointer => OnBtnBDown?.Invoke(pointer);
        panel.OnBtnBDrag += pointer => OnBtnBDrag?.Invoke(pointer);
        panel.OnBtnBUp += (pointer, canceled) => OnBtnBUp?.Invoke(pointer, canceled);
        panel.OnBtnCDown += pointer => OnBtnCDown?.Invoke(pointer);
        panel.OnBtnCUp += pointer => OnBtnCUp?.Invoke(pointer);
        panel.OnBtnActionDown += pointer => OnBtnActionDown?.Invoke(pointer);
        panel.OnBtnActionUp += pointer => OnBtnActionUp?.Invoke(pointer);
        panel.OnSkillBtnDown += (pointer, index) => OnSkillDown?.Invoke(pointer, index);
        panel.OnSkillBtnUp += (pointer, index, isDrag, canceled) => OnSkillUp?.Invoke(pointer, index, isDrag, canceled);
        panel.OnSkillBtnDrag += (index, offset) => OnSkillDrag?.Invoke(offset, index);
        panel.myAimHandler.OnAimBtnAttackDown += pointer => OnBtnAimAttackDown?.Invoke(pointer);
        panel.myAimHandler.OnAimBtnAttackUp += pointer => OnBtnAimAttackUp?.Invoke(pointer);
        panel.myAimHandler.OnAimExitUp += pointer => OnBtnAimExit?.Invoke(pointer);
    }

    void ControlManager_OnBtnADown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoThrowBtnDown(GetCurRotation());
    }

    void ControlManager_OnBtnAUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter == null) return;
        var (rotation, isAimed) = GetAimRotation(SkillPanel.Instance?.myBtnA);
        Me.DoThrowBtnUp(rotation, isAimed, canceled);
    }

    void ControlManager_OnBtnBDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.DoAttackBtnDown(GetCurRotation());
    }

    void ControlManager_OnBtnBUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter is not { } me) return;
        var button = SkillPanel.Instance?.myBtnB;
        var weapon = me.myEquipAgent.myWeapon;
        if (weapon != null && SkillInfo.Find(weapon.GetAttackSkill()) is { NeedAim: true } skill)
        {
            Me.DoAttackBtnAimUp(GetAimPosition(button, skill, weapon), canceled);
            return;
        }
        var (rotation, isAimed) = GetAimRotation(button);
        Me.DoAttackBtnUp(rotation, isAimed, canceled);
    }

    void ControlManager_OnBtnCDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.TrySwitchWeapon();
    }

    /// <summary>
    /// Switches to the other weapon when the hands are empty, if the player has enabled that and no running action prevents it.
    /// </summary>
    void AutoSwitchWeapon()
    {
        if (!MySettingManager.Instance.AutoSwitch || Time.Seconds < nextSwitchTime) return;
        if (MeManager.MainCharacter is not { myEquipAgent: { myWeapon: null, mySpareWeapon: not null } } me) return;
        if (!me.myActionAgent.CanDoAction(MyActionType.SwitchWeapon)) return;
        nextSwitchTime = Time.Seconds + SwitchInterval;
        Me.TrySwitchWeapon();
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
        if (MeManager.MainCharacter == null) return;
        Me.DoSkillBtnDown(GetCurRotation(), skillIndex);
        if (GetCharacterSkill(skillIndex) is not { NeedAim: true } skill) return;
        aimedSkills.Add(skillIndex);
        if (skill.MaxAimTime > 0) mySkillUpCoro = Run(DelaySkillUp(skill.MaxAimTime, skillIndex));
    }

    void MyControlManager_OnSkillUp(PointerEvent? pointer, int skillIndex, bool isDrag, bool canceled)
    {
        mySkillUpCoro?.Stop();
        mySkillUpCoro = null;
        if (MeManager.MainCharacter == null) return;
        var button = SkillPanel.Instance?.GetSkillButton(skillIndex)?.myButton;
        if (GetCharacterSkill(skillIndex) is { NeedAim: true } skill)
        {
            if (aimedSkills.Remove(skillIndex) && !canceled) Me.DoSkillBtnAimUp(GetAimPosition(button, skill, null), skillIndex);
            return;
        }
        var (rotation, isAimed) = GetAimRotation(button);
        Me.DoSkillBtnUp(rotation, skillIndex, isAimed, canceled);
    }

    static SkillInfo? GetCharacterSkill(int index) =>
        SkillInfo.Find(MeManager.MainCharacterEntity!.CharacterInfo.SkillList.ElementAtOrDefault(index));

    /// <summary>Releases an aimed skill automatically after a delay.</summary>
    public IEnumerator DelaySkillUp(float time, int skillIndex)
    {
        yield return Wait.Seconds(time);
        MyControlManager_OnSkillUp(null, skillIndex, false, false);
    }

    // ---- aiming

    /// <summary>The walls of the match; null for scenes without a match.</summary>
    internal static CollisionMap? Walls => (Navigation.Ground as MapGround)?.Walls;

    /// <summary>
    /// Returns the vector from the local player's toy to where a button's skill hits: exactly as dragged, or otherwise to the auto-aim
    /// target.
    /// </summary>
    /// <param name="autoAim">Null if the indicator of this press was never visible.</param>
    public Vector3 GetAimVector(SkillInfo skill, Weapon? weapon, PointerEvent? drag, AutoAim? autoAim = null)
    {
        var toy = MeManager.MainCharacterEntity!;
        var from = MeManager.MainCharacter!.Obj.Position;
        var aimVector = drag == null ? Vector3.Zero : AdjustDirByCamera(JoystickTurnMsg.GetDragOffset(drag)) * myAimScale;
        if (IsZero(aimVector)) aimVector = (autoAim ?? new AutoAim(Walls)).GetAimVector(toy, skill, from, AttackDirection);
        if (!skill.NeedAim) return aimVector;
        var (min, max) = CombatStats.GetAimRange(skill, toy, weapon?.myWeaponEntity);
        return Space.NormalizeOrZero(aimVector) * Math.Clamp(aimVector.Length(), min, max);
    }

    /// <summary>
    /// Returns the direction of a released button's skill: the dragged direction, or the direction that its indicator showed. After a quick
    /// press, the server chooses one.
    /// </summary>
    (Quaternion Rotation, bool IsAimed) GetAimRotation(DragSkillButton? button)
    {
        if (button?.Drag is { } drag) return (GetCurRotation(drag, true), true);
        if (IndicateManager.Instance?.GetAim(button) is not { } aim) return (GetCurRotation(), false);
        var direction = aim.Enemy?.WorldObject is { } enemy
            ? (enemy.Position - PredictAttackPosition(aim.Skill)) with { Y = 0 }
            : aim.Offset;
        return (Space.LookAlong(direction), true);
    }

    /// <summary>Returns where the local player's toy will be when it attacks: it may keep running until then.</summary>
    static Vector3 PredictAttackPosition(SkillInfo skill)
    {
        var me = MeManager.MainCharacter!;
        if (!me.myMoveAgent.myMoving) return me.Obj.Position;
        return me.Obj.Position + me.myMoveAgent.Velocity * CombatStats.GetMovingWindup(skill, me.myCharacterEntity!.PropDict);
    }

    /// <summary>Returns the point where an aimed skill hits.</summary>
    Vector3 GetAimPosition(DragSkillButton? button, SkillInfo skill, Weapon? weapon) =>
        IndicateManager.Instance?.GetAim(button)?.Position
            ?? MeManager.MainCharacter!.Obj.Position + GetAimVector(skill, weapon, button?.Drag);
}
