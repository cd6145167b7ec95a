/*
 * Turns button events, whether from the screen panel or from keys, into calls on Me. If the skill
 * behind a button needs aiming, the press opens an aim, drags change its offset, LateFrame turns
 * that into a place, and the release hands over the place instead of a rotation. Attack and skills
 * share this one aim state, and aimsAttack decides whose drag and release count. AddBtnEvent must
 * have run before attack, throw and weapon buttons react.
 */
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

    /// <summary>
    /// Set by StartAim and left as it is after the release, so it means something only while
    /// myIsAim is true.
    /// </summary>
    SkillInfo? myAimSkill;

    /// <summary>Whether it is the attack that is aimed, rather than a skill: only its own button shoots.</summary>
    bool aimsAttack;
    /// <summary>
    /// The direction is an offset from the character with its length, not a unit vector. The
    /// position is worked out from it anew in LateFrame.
    /// </summary>
    Vector3 myAimDir, myAimPos;
    /// <summary>
    /// Multiplies both the least and the greatest aim distance of the skill.
    /// </summary>
    float myAimRangeScale = 1;
    /// <summary>
    /// The pending release of a skill with limited aim time. The release of a skill button stops
    /// it.
    /// </summary>
    Routine? mySkillUpCoro;
    /// <summary>
    /// On the clock of Time.Seconds. Before this moment SwitchByItself doesn't try again.
    /// </summary>
    double nextSwitch;

    /// <summary>Whether the button of something that has to be aimed is held.</summary>
    public bool myIsAim { get; private set; }

    /// <summary>The place that is aimed at, or that of the own character.</summary>
    public Vector3 GetAimPos() => myIsAim ? myAimPos : MeManager.MainCharacter!.Obj.Position;

    /// <summary>Lets the buttons of attack, throw and weapon do what they usually do.</summary>
    public void AddBtnEvent()
    {
        // Taking them off first keeps each handler attached once, so calling this twice doesn't
        // make one press count double.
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
        // Taking off a handler that isn't attached does nothing, so this may run at any time.
        OnBtnAUp -= ControlManager_OnBtnAUp;
        OnBtnADown -= ControlManager_OnBtnADown;
        OnBtnBUp -= ControlManager_OnBtnBUp;
        OnBtnBDown -= ControlManager_OnBtnBDown;
        OnBtnBDrag -= ControlManager_OnBtnBDrag;
        OnBtnCDown -= ControlManager_OnBtnCDown;
    }

    /// <summary>A drag of a button gives the direction.</summary>
    static bool IsDragged(Func<SkillPanel, DragSkillButton> button) => SkillPanel.Instance is { } panel && button(panel).IsDrag;
    /// <summary>
    /// False without a panel, so a player with keys alone never counts as dragging.
    /// </summary>
    static bool IsThrowDragged => IsDragged(static panel => panel.myBtnA);
    static bool IsAttackDragged => IsDragged(static panel => panel.myBtnB);

    /// <summary>What is pressed on the screen is as good as a key.</summary>
    void FollowPanel(SkillPanel panel)
    {
        // The events are looked up when the press comes, so handlers attached later are reached
        // too. These lambdas can't be taken off again: following the same panel twice would raise
        // everything twice.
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
        if (MeManager.MainCharacter != null) Me.DoThrowBtnDown(GetCurRotation(pointer, false));
    }

    void ControlManager_OnBtnAUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter != null) Me.DoThrowBtnUp(GetCurRotation(pointer, IsThrowDragged), IsThrowDragged, canceled);
    }

    void ControlManager_OnBtnBDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter is not { } me) return;
        Me.DoAttackBtnDown(GetCurRotation(pointer, IsAttackDragged));
        // Empty hands, or a weapon whose skill needs no aiming, end here. The press itself has
        // already been passed on.
        if (me.myEquipAgent.myWeapon?.myWeaponEntity is not { } weapon
            || GameEntityManager.Instance.GetEntityInfo(weapon.GetSkillId()) is not SkillInfo { NeedAim: true } skill) return;
        // The range grows with the properties of character and weapon together and with the size
        // of the weapon. A property of 1.5 and a scale of 2 turn a greatest distance of 4 into 12.
        var props = Formula.MergeKitProp(me.GetBattlePropDict(), weapon.KitPropDict);
        StartAim(skill, Formula.GetFloatProp(props, PropType.JumpDistanceScale) * weapon.Scale, isAttack: true);
    }

    void ControlManager_OnBtnBUp(PointerEvent? pointer, bool canceled)
    {
        if (MeManager.MainCharacter == null) return;
        if (myIsAim && aimsAttack)
        {
            // The aim ends first, so GetAimPos already gives the character's place during the
            // call. myAimPos itself keeps the last aimed place.
            myIsAim = false;
            Me.DoAttackBtnAimUp(myAimPos, canceled);
        }
        else Me.DoAttackBtnUp(GetCurRotation(pointer, IsAttackDragged), IsAttackDragged, canceled);
    }

    void ControlManager_OnBtnBDrag(PointerEvent? pointer)
    {
        // Keys send no pointer, so they leave the offset as it was.
        if (myIsAim && aimsAttack && pointer != null) myAimDir = AdjustDirByCamera(JoystickTurnMsg.Offset(pointer)) * myAimScale;
    }

    void ControlManager_OnBtnCDown(PointerEvent? pointer)
    {
        if (MeManager.MainCharacter != null) Me.TrySwitchWeapon();
    }

    /// <summary>Takes the other weapon into empty hands, for players who have it so. What is under way comes first.</summary>
    void SwitchByItself()
    {
        // Tries only with empty hands, a spare weapon and an action agent that allows the switch
        // now.
        if (!MySettingManager.Instance.AutoSwitch || Time.Seconds < nextSwitch || MeManager.MainCharacter is not { myEquipAgent: { myWeapon: null, mySpareWeapon: not null } } me
            || !me.myActionAgent.CanDoAction(MyActionType.SwitchWeapon)) return;
        // The hands stay empty until the switch has shown, so without this pause each call would
        // ask again. After a try at 10.0 the next comes at 10.5 at the earliest.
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
        if (MeManager.MainCharacter is not { } me) return;
        Me.DoSkillBtnDown(GetCurRotation(pointer, false), skillIndex);
        // The index counts in the character's own SkillList. It must lie within the list and lead
        // to a skill, or this line throws.
        var skill = (SkillInfo)GameEntityManager.Instance.GetEntityInfo(me.myCharacterEntity!.CharacterInfo.SkillList[skillIndex])!;
        if (!skill.NeedAim) return;
        StartAim(skill, me.GetScale(), isAttack: false);
        // With a MaxAimTime of 0 or less the aim lasts until the player lets go.
        if (skill.MaxAimTime > 0) mySkillUpCoro = Run(DelaySkillUp(skill.MaxAimTime, skillIndex));
    }

    void MyControlManager_OnSkillUp(PointerEvent? pointer, int skillIndex, bool isDrag, bool canceled)
    {
        // Otherwise the timer would release the skill a second time after the player has done so.
        mySkillUpCoro?.Stop();
        mySkillUpCoro = null;
        if (MeManager.MainCharacter == null) return;
        if (myIsAim && !aimsAttack)
        {
            myIsAim = false;
            // A canceled aim just ends. The attack differs: it passes the cancel on to Me.
            if (!canceled) Me.DoSkillBtnAimUp(myAimPos, skillIndex);
        }
        else Me.DoSkillBtnUp(GetCurRotation(pointer, isDrag), skillIndex, isDrag, canceled);
    }

    void MyControlManager_OnSkillDrag(Vector3 offset, int skillIndex)
    {
        // While an attack is aimed, the drag of a skill button must not move its mark.
        if (myIsAim && !aimsAttack) myAimDir = AdjustDirByCamera(offset) * myAimScale;
    }

    /// <summary>Releases an aimed skill by itself.</summary>
    public IEnumerator DelaySkillUp(float time, int skillIndex)
    {
        yield return Wait.Seconds(time);
        // Counts as neither dragged nor canceled, so the skill goes to the place aimed at last. If
        // the aim has ended meanwhile, it is handled as a plain release.
        MyControlManager_OnSkillUp(null, skillIndex, false, false);
    }

    // ---- aiming

    void StartAim(SkillInfo skill, float rangeScale, bool isAttack) =>
        (myIsAim, aimsAttack, myAimSkill, myAimDir, myAimPos, myAimRangeScale) = (true, isAttack, skill, Vector3.Zero, MeManager.MainCharacter!.Obj.Position, rangeScale);

    protected override void LateFrame()
    {
        if (!myIsAim || MeManager.MainCharacter is not { } me) return;
        // A MaxAimDist of 0 or less means no upper limit.
        var (least, most) = (myAimSkill!.MinAimDist * myAimRangeScale, myAimSkill.MaxAimDist > 0 ? myAimSkill.MaxAimDist * myAimRangeScale : float.MaxValue);
        var length = myAimDir.Length();
        // Keeps the direction and limits the length. Between 2 and 8, an offset of 10 becomes 8
        // and one of 1 becomes 2. Should the limits cross, the least wins.
        if (length < least || length > most) myAimDir = Space.Normal(myAimDir) * MathF.Max(least, MathF.Min(length, most));
        // Added to the present position in each frame, so the place moves along with a walking
        // character.
        myAimPos = me.Obj.Position + myAimDir;
    }
}
