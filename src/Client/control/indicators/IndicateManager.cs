/*
 * Puts up to three marks on the floor for a held button: the skill's own, a track to it and its
 * range. ShowIndicateDelay waits and then calls ShowIndicate, which picks the skill and builds the
 * marks; LateFrame then moves, turns and colours them by whether the skill can be used.
 * HideIndicate removes them, or leaves the main one lying until the skill has begun. The start and
 * end of the own character's actions feed into this, and a single routine field serves both kinds
 * of waiting.
 */
using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Shows on the floor what a skill would do, while its button is held.</summary>
public sealed class IndicateManager : GameUIBase
{
    /// <summary>
    /// The skill that is really shown. It can be the attack of the held weapon instead of the one
    /// the button asked for.
    /// </summary>
    int myCurrentSkillId;
    SkillIndicate? mySkillIndicate, mySkillTrackIndicate, mySkillRangeIndicate;
    SkillIndicateInfo? myIndicateInfo;
    DragSkillButton? myBtn;
    /// <summary>
    /// The last drag of the button, null until there is one. Marks that turn take their direction
    /// from it.
    /// </summary>
    PointerEvent? myBtnDragData;
    CancelSkillRegion? myCancelRegion;
    /// <summary>
    /// Either the delay before showing or the one before hiding. Starting one stops the other.
    /// </summary>
    Routine? waiting;

    /// <summary>Whether the own character has begun a skill since all was hidden; whether a mark lies still and waits for its end.</summary>
    bool mySkillStart, myDelayHiding;

    public SceneObject myDefaultIndicate, myRangeSmallIndicate, myRangeLargeIndicate, myArrowIndicate, myArrowThrowIndicate, myTrackIndicatePrefab, myMoveTrackIndicatePrefab;

    /// <summary>Marks of their own, by the names at the same places.</summary>
    public List<string> myCustomIndicateNames = [];
    /// <summary>
    /// Read at the index found in the names, so it must be at least as long as that list.
    /// </summary>
    public List<SceneObject> myCustomIndicatePrefabs = [];

    /// <summary>Seconds that a button is held before the mark shows. A drag shows it at once.</summary>
    public float myDelay = 0.2f;

    /// <summary>The skill whose mark shows while another toy is carried.</summary>
    [EntityClass] public int myThrowCharacterSkillId;

    /// <summary>Shows all marks as if nothing could be done.</summary>
    public bool myAlwaysShowCancel;

    public static IndicateManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        HideIndicate(force: true);
        // A newer instance may have taken the place already, and it must stay.
        if (Instance == this) Instance = null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous?.myActionAgent);
        // The marks belong to the previous character and would otherwise follow the new one.
        if (previous != null) HideIndicate(force: true);
        if (now == null) return;
        this.Listen(now.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        this.Listen(now.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEnded);
    }

    // ---- showing

    public void ShowIndicateDelay(int skillId, DragSkillButton btn, CancelSkillRegion? region)
    {
        // The mark of the last skill may still wait for its end.
        if (myDelayHiding) HideIndicate(force: true);
        // Remembered before any mark exists, so that ActionStarted can find the held button during
        // the delay.
        myBtn = btn;
        waiting?.Stop();
        waiting = this.After(myDelay, () => ShowIndicate(skillId, btn, region, force: false));
    }

    /// <summary>
    /// With force, a skill that counts as down is shown too, and the weapon's present attack
    /// replaces the given skill only if its id is 0.
    /// </summary>
    public void ShowIndicate(int skillId, DragSkillButton btn, CancelSkillRegion? region, bool force)
    {
        // A mark that already shows stays, so the delayed call does nothing if a mark has come up
        // before it.
        if (mySkillIndicate != null) return;
        // The remembered button may be this very one. Without this its drags would be heard twice.
        this.StopListening(myBtn);
        this.Listen(btn, nameof(btn.OnButtonDrag), (SceneObject _, PointerEvent pointer) => { myBtnDragData = pointer; });
        (myBtn, myCancelRegion, myCurrentSkillId) = (btn, region, skillId);
        var (info, weapon) = (IndicateInfoManager.Instance.OfSkill(skillId), Weapon);
        // What the weapon can do now is shown: without bullets it is thrown.
        if ((skillId == 0 || !force && info?.SkillType == SkillIndicateInfo.OfWeapon) && weapon != null && weapon.GetAttackSkill() is var attack && attack != skillId)
            info = IndicateInfoManager.Instance.OfSkill(myCurrentSkillId = attack);
        // Nothing shows without a skill and its mark data. The button stays remembered until the
        // next hiding.
        if (GameEntityManager.Instance.GetEntityInfo(myCurrentSkillId) is not SkillInfo skill || skill.IsSkillDown && !force || info == null) return;
        myIndicateInfo = info;

        var (shape, scale, track) = Shape(info);
        mySkillIndicate = Make(shape);
        mySkillIndicate.SetOffset(info.Offset);
        if (track != null)
        {
            mySkillTrackIndicate = Make(track);
            // Stretched by the Z of the offset that the mark itself has: an offset of 3 gives a
            // track scaled to 3.
            mySkillTrackIndicate.SetScale(new(1, 1, info.Offset.Z));
        }
        var moves = info.DragType == IndicateDragType.Move;
        // A mark that is moved to a place takes its size from what the skill hits, not from the
        // mark data.
        mySkillIndicate.SetScale(moves ? new(skill.AimHitRadius) : scale);
        if (info.RangeRadius <= 0) return;
        // Only weapon skills reach further through the properties of character and weapon. Others
        // keep a factor of 1.
        var reach = info.SkillType == SkillIndicateInfo.OfWeapon && weapon != null
            ? Formula.GetFloatProp(Formula.MergeKitProp(MeManager.MainCharacter!.GetBattlePropDict(), weapon.myWeaponEntity!.KitPropDict), PropType.JumpDistanceScale) : 1;
        mySkillRangeIndicate = Make(myRangeLargeIndicate);
        mySkillRangeIndicate.SetOffset(info.Offset);
        // With a MaxAimDist of 6 and a reach of 1.5, the range of a movable mark is scaled to 9.
        mySkillRangeIndicate.SetScale(new Vector3(moves ? skill.MaxAimDist : info.RangeRadius) * reach);
    }

    static Weapon? Weapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    (SceneObject Shape, Vector3 Scale, SceneObject? Track) Shape(SkillIndicateInfo info) => info.Type switch
    {
        IndicateType.Circle => (myRangeSmallIndicate, new(info.Radius), null),
        IndicateType.CircleWithTrack => (myRangeSmallIndicate, new(info.Radius), myTrackIndicatePrefab),
        IndicateType.CircleWithMove => (myRangeSmallIndicate, new(info.Radius), myMoveTrackIndicatePrefab),
        IndicateType.ArrowAttack => (myArrowIndicate, new(info.Size.X, 1, info.Size.Y), null),
        IndicateType.ArrowThrow => (myArrowThrowIndicate, new(info.Size.X, 1, info.Size.Y), null),
        IndicateType.Custom when myCustomIndicateNames.IndexOf(info.IndicateName) is >= 0 and var i => (myCustomIndicatePrefabs[i], Vector3.One, null),
        _ => (myDefaultIndicate, Vector3.One, null),
    };

    SkillIndicate Make(SceneObject template)
    {
        // The copy is placed at the character while it is made. LateFrame corrects the place
        // later.
        var mark = template.Copy(null, copy => copy.LocalPosition = MeManager.MainCharacter!.Obj.Position).Get<SkillIndicate>()!;
        if (myCancelRegion != null) mark.Init(myCancelRegion);
        return mark;
    }

    // ---- following

    protected override void LateFrame()
    {
        // While hiding is delayed the mark is left alone, so it stays where the skill was aimed.
        if (MeManager.MainCharacter is not { } me || mySkillIndicate == null || myDelayHiding || myIndicateInfo is not { } info) return;
        var (usable, at) = (CanUse(me, info.SkillType), me.Obj.Position);
        var turns = info.DragType == IndicateDragType.Rotate;
        var look = turns ? MyControlManager.Instance!.GetCurRotation(myBtnDragData, myBtnDragData != null) : Quaternion.Identity;
        foreach (var mark in (ReadOnlySpan<SkillIndicate?>)[mySkillIndicate, mySkillTrackIndicate, mySkillRangeIndicate])
        {
            if (mark == null) continue;
            mark.SetState(usable);
            // Only the main mark goes to the aimed place, and only if it doesn't turn. Track and
            // range stay with the character.
            mark.Obj.Position = mark == mySkillIndicate && !turns ? MyControlManager.Instance!.GetAimPos() : at;
            if (turns && mark != mySkillRangeIndicate) mark.Obj.Rotation = look;
        }
        // All but character skills grow with the weapon. With empty hands the scale stays as it
        // was.
        if (info.SkillType == SkillIndicateInfo.OfCharacter) UpdateScale(me, me.GetScale());
        else if (Weapon is { } weapon) UpdateScale(me, weapon.Obj.WorldScale.X);
    }

    /// <summary>
    /// Without a weapon the cooldown test doesn't stand in the way, and CanDoSkill alone decides.
    /// </summary>
    bool CanUse(MyCharacter me, int kind) => !myAlwaysShowCancel && kind switch
    {
        SkillIndicateInfo.OfWeapon => Weapon?.IsInCd() != true && me.CanDoSkill(myCurrentSkillId),
        SkillIndicateInfo.OfThrow => me.CanDoThrow(),
        SkillIndicateInfo.OfCharacter => me.CanDoSkill(myCurrentSkillId),
        _ => true,
    };

    /// <summary>Marks grow with whoever makes them.</summary>
    public void UpdateScale(MyCharacter character, float scale)
    {
        if (character != MeManager.MainCharacter) return;
        foreach (var mark in (ReadOnlySpan<SkillIndicate?>)[mySkillIndicate, mySkillTrackIndicate, mySkillRangeIndicate])
            if (mark != null) mark.Obj.LocalScale = new(scale);
    }

    // ---- hiding

    /// <param name="force">At once, also a mark that usually stays until its skill has begun.</param>
    public void HideIndicate(bool force)
    {
        // The mark stays for a while only if the release wasn't canceled, its data asks for a
        // delay and the skill could be used.
        if (!force && myCancelRegion?.Canceled != true && myIndicateInfo is { DelayHide: not 0 } info && mySkillIndicate?.CanDoSkill == true)
        {
            myDelayHiding = true;
            Remove(ref mySkillTrackIndicate);
            Remove(ref mySkillRangeIndicate);
            waiting?.Stop();
            waiting = Run(HideAfterStart(info.DelayHide));
            return;
        }
        // The full reset. Clearing the fields lets the next press start afresh, and stopping the
        // routine keeps a delayed mark from appearing after the release.
        this.StopListening(myBtn);
        (myBtn, myBtnDragData, myCancelRegion, myIndicateInfo, myCurrentSkillId, mySkillStart, myDelayHiding) = (null, null, null, null, 0, false, false);
        waiting?.Stop();
        Remove(ref mySkillIndicate);
        Remove(ref mySkillTrackIndicate);
        Remove(ref mySkillRangeIndicate);
    }

    /// <summary>A skill that is refused never begins, and its mark mustn't lie about for ever.</summary>
    IEnumerator HideAfterStart(float delay)
    {
        const float patience = 1;
        // Goes on at once if the skill has already begun. With a delay of 0.5, one that begins
        // after 0.2 seconds loses its mark at about 0.7, and one that never begins at about 1.
        for (var since = Time.Seconds; !mySkillStart && Time.Seconds - since < patience;) yield return null;
        if (mySkillStart) yield return Wait.Seconds(delay);
        HideIndicate(force: true);
    }

    static void Remove(ref SkillIndicate? mark)
    {
        // A mark may have been destroyed elsewhere. The field is cleared in either case, since
        // ShowIndicate goes by null.
        if (mark.IsAlive()) mark.Obj.Destroy();
        mark = null;
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action.myEntity is not SkillActionEntity || action is not SkillAction skill) return;
        // Such a mark comes up when the skill begins, if the button is still down. It gets no
        // cancel region.
        if (IndicateInfoManager.Instance.OfSkill(skill.GetSkillID())?.ShowOnSkillStart == true && myBtn is { IsDown: true } held) ShowIndicate(skill.GetSkillID(), held, null, force: true);
        // Ends the first wait in HideAfterStart.
        mySkillStart = true;
    }

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        // Takes away the marks of skills that show them from their start, without the delay.
        if (action is SkillAction skill && IndicateInfoManager.Instance.OfSkill(skill.GetSkillID())?.ShowOnSkillStart == true && myBtn != null) HideIndicate(force: true);
    }
}
