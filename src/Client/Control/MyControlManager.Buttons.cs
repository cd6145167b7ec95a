using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Handles the buttons. Some skills are aimed: they hit the point to which their button is dragged.</summary>
partial class MyControlManager
{
    /// <summary>Minimum seconds between automatic weapon switches, so that the server can answer first.</summary>
    const float SwitchInterval = 0.5f;

    /// <summary>Index of the attack button in <see cref="heldAim"/>. The buttons of skills have indices from 0.</summary>
    const int AttackIndex = -1;

    /// <summary>
    /// The skill that is being aimed, its range, and the index of its button, because other buttons can be pressed at the same time.
    /// </summary>
    (int Index, float MinRange, float MaxRange)? heldAim;

    /// <summary>Vector from the character to the aimed point.</summary>
    Vector3 myAimDir;
    Vector3 myAimPos;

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
        var isDrag = SkillPanel.Instance?.myBtnA.IsDrag == true;
        Me.DoThrowBtnUp(GetCurRotation(pointer, isDrag), isDrag, canceled);
    }

    void ControlManager_OnBtnBDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter is not { } me) return;
        Me.DoAttackBtnDown(GetCurRotation());
        if (me.myEquipAgent.myWeapon?.myWeaponEntity is not { } weapon) return;
        if (SkillInfo.Find(weapon.GetSkillId()) is { NeedAim: true } skill) StartAiming(AttackIndex, skill, weapon);
    }

    void ControlManager_OnBtnBUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter == null) return;
        if (heldAim?.Index == AttackIndex)
        {
            heldAim = null;
            Me.DoAttackBtnAimUp(myAimPos, canceled);
            return;
        }
        var isDrag = SkillPanel.Instance?.myBtnB.IsDrag == true;
        Me.DoAttackBtnUp(GetCurRotation(pointer, isDrag), isDrag, canceled);
    }

    void ControlManager_OnBtnBDrag(PointerEvent? pointer)
    {
        if (heldAim?.Index == AttackIndex && pointer != null) DragAim(JoystickTurnMsg.GetDragOffset(pointer));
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
        StartAiming(skillIndex, skill, null);
        if (skill.MaxAimTime > 0) mySkillUpCoro = Run(DelaySkillUp(skill.MaxAimTime, skillIndex));
    }

    void MyControlManager_OnSkillUp(PointerEvent? pointer, int skillIndex, bool isDrag, bool canceled)
    {
        mySkillUpCoro?.Stop();
        mySkillUpCoro = null;
        if (MeManager.MainCharacter == null) return;
        if (heldAim?.Index == skillIndex)
        {
            heldAim = null;
            if (!canceled) Me.DoSkillBtnAimUp(myAimPos, skillIndex);
        }
        // An aimed skill that was released automatically must not start again when the player releases its button.
        else if (GetCharacterSkill(skillIndex) is not { NeedAim: true })
            Me.DoSkillBtnUp(GetCurRotation(pointer, isDrag), skillIndex, isDrag, canceled);
    }

    void MyControlManager_OnSkillDrag(Vector3 offset, int skillIndex)
    {
        if (heldAim?.Index == skillIndex) DragAim(offset);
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

    /// <param name="weapon">Null for the character's own skills.</param>
    void StartAiming(int index, SkillInfo skill, WeaponEntity? weapon)
    {
        var (min, max) = CombatStats.GetAimRange(skill, MeManager.MainCharacterEntity!, weapon);
        heldAim = (index, min, max);
        myAimDir = Vector3.Zero;
        myAimPos = MeManager.MainCharacter!.Obj.Position;
    }

    /// <param name="offset">How far the button was dragged, in pixels.</param>
    void DragAim(Vector3 offset) => myAimDir = AdjustDirByCamera(offset * myAimScale);

    /// <summary>Returns the point that the player aims at, or the character's position.</summary>
    public Vector3 GetAimPos() => heldAim == null ? MeManager.MainCharacter!.Obj.Position : myAimPos;

    /// <summary>Keeps the aimed point within range of the character, which may be running.</summary>
    protected override void LateFrame()
    {
        if (heldAim is not var (_, min, max) || MeManager.MainCharacter is not { } me) return;
        myAimDir = Space.NormalizeOrZero(myAimDir) * Math.Clamp(myAimDir.Length(), min, max);
        myAimPos = me.Obj.Position + myAimDir;
    }
}
