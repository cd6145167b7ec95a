using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>What the buttons do, and where an aimed skill will land while its button is held.</summary>
partial class MyControlManager
{
    /// <summary>Seconds in which the server answers and shows the other weapon.</summary>
    const float SwitchInterval = 0.5f;

    /// <summary>Skills whose buttons are held to aim. Each lands once, however often it is told of a release.</summary>
    readonly HashSet<int> aimedSkills = [];

    Routine? mySkillUpCoro;
    double nextSwitch;

    /// <summary>Lets the buttons of attack, throw and weapon do what they usually do.</summary>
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

    /// <summary>What is pressed on the screen is as good as a key.</summary>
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
        var (look, isAimed) = GetAimRotation(SkillPanel.Instance?.myBtnA);
        Me.DoThrowBtnUp(look, isAimed, canceled);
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
        var (look, isAimed) = GetAimRotation(button);
        Me.DoAttackBtnUp(look, isAimed, canceled);
    }

    void ControlManager_OnBtnCDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.TrySwitchWeapon();
    }

    /// <summary>Takes the other weapon into empty hands, for players who have it so. What is under way comes first.</summary>
    void AutoSwitchWeapon()
    {
        if (!MySettingManager.Instance.AutoSwitch || Time.Seconds < nextSwitch) return;
        if (MeManager.MainCharacter is not { myEquipAgent: { myWeapon: null, mySpareWeapon: not null } } me) return;
        if (!me.myActionAgent.CanDoAction(MyActionType.SwitchWeapon)) return;
        nextSwitch = Time.Seconds + SwitchInterval;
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
        var (look, isAimed) = GetAimRotation(button);
        Me.DoSkillBtnUp(look, skillIndex, isAimed, canceled);
    }

    static SkillInfo? GetCharacterSkill(int index) =>
        SkillInfo.Find(MeManager.MainCharacterEntity!.CharacterInfo.SkillList.ElementAtOrDefault(index));

    /// <summary>Releases an aimed skill by itself.</summary>
    public IEnumerator DelaySkillUp(float time, int skillIndex)
    {
        yield return Wait.Seconds(time);
        MyControlManager_OnSkillUp(null, skillIndex, false, false);
    }

    // ---- aiming

    /// <summary>The walls of the match; none where a scene is shown without one.</summary>
    internal static CollisionMap? Walls => (Navigation.Ground as MapGround)?.Walls;

    /// <summary>The way from the own toy to where a button strikes: exactly as it was dragged, or else to whom the player means.</summary>
    /// <param name="aims">None for a press whose mark nobody has seen.</param>
    public Vector3 GetAimVector(SkillInfo skill, Weapon? weapon, PointerEvent? drag, AutoAim? aims = null)
    {
        var toy = MeManager.MainCharacterEntity!;
        var from = MeManager.MainCharacter!.Obj.Position;
        var way = drag == null ? Vector3.Zero : AdjustDirByCamera(JoystickTurnMsg.Offset(drag)) * myAimScale;
        if (IsZero(way)) way = (aims ?? new AutoAim(Walls)).GetAimVector(toy, skill, from, CurDir);
        if (!skill.NeedAim) return way;
        var (least, most) = CombatStats.GetAimRange(skill, toy, weapon?.myWeaponEntity);
        return Space.Normal(way) * Math.Clamp(way.Length(), least, most);
    }

    /// <summary>
    /// Where a button strikes that is let go: as it was dragged, or as its mark has shown. After a quick press the server chooses.
    /// </summary>
    (Quaternion Look, bool IsAimed) GetAimRotation(DragSkillButton? button)
    {
        if (button?.Drag is { } drag) return (GetCurRotation(drag, true), true);
        if (IndicateManager.Instance?.GetAim(button) is not { } aim) return (GetCurRotation(), false);
        var way = aim.Enemy?.WorldObject is { } enemy ? (enemy.Position - PredictAttackPosition(aim.Skill)) with { Y = 0 } : aim.Way;
        return (Space.LookAlong(way), true);
    }

    /// <summary>From where the own toy strikes: it may run on until then.</summary>
    static Vector3 PredictAttackPosition(SkillInfo skill)
    {
        var me = MeManager.MainCharacter!;
        if (!me.myMoveAgent.myMoving) return me.Obj.Position;
        return me.Obj.Position + me.myMoveAgent.Velocity * CombatStats.GetMovingWindup(skill, me.myCharacterEntity!.PropDict);
    }

    /// <summary>The place at which an aimed skill strikes.</summary>
    Vector3 GetAimPosition(DragSkillButton? button, SkillInfo skill, Weapon? weapon) =>
        IndicateManager.Instance?.GetAim(button)?.Place ?? MeManager.MainCharacter!.Obj.Position + GetAimVector(skill, weapon, button?.Drag);
}
