using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows on the ground what the skill of a held button covers, as the file of its indicator describes it. Only one indicator is shown at a
/// time.
/// </summary>
public sealed class IndicateManager : GameUIBase
{
    SkillIndicate? mySkillIndicate, mySkillTrackIndicate, mySkillRangeIndicate;
    SkillIndicateInfo? myIndicateInfo;
    int myCurrentSkillId;

    /// <summary>The button that the indicator belongs to; null if no button is held.</summary>
    DragSkillButton? myBtn;
    CancelSkillRegion? myCancelRegion;

    /// <summary>The weapon that was held when the indicator appeared.</summary>
    Weapon? indicatedWeapon;

    /// <summary>How much farther the held weapon flies with its kits, as a factor.</summary>
    float throwDistanceScale;

    /// <summary>Shows or hides the indicator after a delay.</summary>
    Routine? delayRoutine;

    /// <summary>Whether a skill has started since the indicator was last hidden.</summary>
    bool mySkillStart;
    bool myDelayHiding;

    /// <summary>Templates for the shapes. Circles have the radius 1; arrows and tracks are 1 long and wide, and begin at the toy.</summary>
    public SceneObject myDefaultIndicate, myRangeSmallIndicate, myArrowIndicate, myArrowThrowIndicate;

    /// <summary>Template for the ring that shows the maximum range.</summary>
    public SceneObject myRangeLargeIndicate;

    /// <summary>Templates for the path to the circle: of a throw, and of a skill that is aimed at a point.</summary>
    public SceneObject myTrackIndicatePrefab, myMoveTrackIndicatePrefab;

    /// <summary>Names of the custom indicators.</summary>
    public List<string> myCustomIndicateNames = [];

    /// <summary>Templates of the custom indicators, in the order of their names.</summary>
    public List<SceneObject> myCustomIndicatePrefabs = [];

    /// <summary>Seconds that a button must be held before its indicator appears. Dragging shows it immediately.</summary>
    public float myDelay = 0.2f;

    /// <summary>The skill that the throw button shows while the character carries another one.</summary>
    [EntityClass] public int myThrowCharacterSkillId;

    /// <summary>Shows all indicators as unusable.</summary>
    public bool myAlwaysShowCancel;

    public static IndicateManager? Instance { get; private set; }

    static Weapon? HeldWeapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDisabled() => HideIndicate(force: true);

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myActionAgent);
        if (previous != null) HideIndicate(force: true);
        if (current == null) return;
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEnded);
    }

    // ---- showing

    public void ShowIndicateDelay(int skillId, DragSkillButton btn, CancelSkillRegion? region)
    {
        // Hide the previous skill's indicator now, in case it is still waiting to disappear.
        if (myDelayHiding) HideIndicate(force: true);
        myBtn = btn;
        delayRoutine?.Stop();
        delayRoutine = this.After(myDelay, () => ShowIndicate(skillId, btn, region, force: false));
    }

    /// <summary>Shows the indicator of a skill, unless there is already one.</summary>
    /// <param name="force">Also shows skills that start when their button is pressed.</param>
    public void ShowIndicate(int skillId, DragSkillButton btn, CancelSkillRegion? region, bool force)
    {
        if (mySkillIndicate.IsAlive() || MeManager.MainCharacter == null) return;
        (myBtn, myCancelRegion) = (btn, region);
        var skill = SkillInfo.Find(skillId);
        // The held weapon decides which skill its buttons use now: without bullets, a gun is thrown.
        var isWeaponSkill = !force && GetInfo(skill) is { SkillType: SkillIndicateInfo.WeaponSkill };
        if ((skillId == 0 || isWeaponSkill) && HeldWeapon is { } weapon) skill = SkillInfo.Find(weapon.GetAttackSkill());
        if (skill == null || skill.IsSkillDown && !force || GetInfo(skill) is not { } info) return;
        (myCurrentSkillId, myIndicateInfo, indicatedWeapon) = (skill.ClassId, info, HeldWeapon);
        CreateIndicators(skill, info);
        LateFrame();
    }

    static SkillIndicateInfo? GetInfo(SkillInfo? skill) =>
        skill == null ? null : IndicateInfoManager.Instance.GetIndicateInfo(skill.IndicateId);

    void CreateIndicators(SkillInfo skill, SkillIndicateInfo info)
    {
        var circle = new Vector3(info.Radius);
        var arrow = new Vector3(info.Size.X, 1, info.Size.Y);
        var (template, scale, track) = info.Type switch
        {
            IndicateType.Circle => (myRangeSmallIndicate, circle, null),
            IndicateType.ArrowAttack => (myArrowIndicate, arrow, null),
            IndicateType.ArrowThrow => (myArrowThrowIndicate, arrow, null),
            IndicateType.CircleWithTrack => (myRangeSmallIndicate, circle, myTrackIndicatePrefab),
            IndicateType.CircleWithMove => (myRangeSmallIndicate, circle, myMoveTrackIndicatePrefab),
            IndicateType.Custom => (FindCustomIndicator(info.IndicateName) ?? myDefaultIndicate, Vector3.One, null),
            _ => (myDefaultIndicate, Vector3.One, (SceneObject?)null),
        };
        var isMoved = info.DragType == IndicateDragType.Move;
        throwDistanceScale = GetThrowDistanceScale();
        mySkillIndicate = CreateIndicator(template, info.Offset, isMoved ? new(skill.AimHitRadius) : scale);
        if (track != null) mySkillTrackIndicate = CreateIndicator(track, Vector3.Zero, new(1, 1, info.Offset.Z));
        if (info.RangeRadius <= 0) return;
        var range = (isMoved ? skill.MaxAimDist : info.RangeRadius) * GetRangeFactor(info);
        mySkillRangeIndicate = CreateIndicator(myRangeLargeIndicate, info.Offset, new(range));
    }

    SceneObject? FindCustomIndicator(string name) => myCustomIndicatePrefabs.GetByKey(name, myCustomIndicateNames);

    /// <summary>Returns the factor by which the character and the weapon's kits extend the range of the weapon's skill.</summary>
    static float GetRangeFactor(SkillIndicateInfo info)
    {
        if (info.SkillType != SkillIndicateInfo.WeaponSkill || HeldWeapon?.myWeaponEntity is not { } weapon) return 1;
        return Formula.GetFloatProp(CombatStats.GetProps(MeManager.MainCharacterEntity!, weapon), PropType.JumpDistanceScale);
    }

    static float GetThrowDistanceScale()
    {
        if (HeldWeapon?.myWeaponEntity is not { } weapon) return 1;
        return CombatStats.GetProjectileScales(SkillType.Throw, CombatStats.GetProps(MeManager.MainCharacterEntity!, weapon)).Farther;
    }

    SkillIndicate CreateIndicator(SceneObject template, Vector3 offset, Vector3 scale)
    {
        var indicator = template.Copy(null, copy => copy.LocalPosition = MeManager.MainCharacter!.Obj.Position).Get<SkillIndicate>()!;
        if (myCancelRegion != null) indicator.Init(myCancelRegion);
        indicator.SetOffset(offset);
        indicator.SetScale(scale);
        return indicator;
    }

    protected override void LateFrame()
    {
        if (myDelayHiding || !mySkillIndicate.IsAlive() || MeManager.MainCharacter is not { } me) return;
        // Hide the indicator of a weapon that was switched or has broken, because the button now does something else.
        if (HeldWeapon != indicatedWeapon && myIndicateInfo!.SkillType != SkillIndicateInfo.CharacterSkill)
        {
            HideIndicate(force: true);
            return;
        }
        var position = me.Obj.Position;
        var usable = CanUse(me);
        foreach (var indicator in (ReadOnlySpan<SkillIndicate?>)[mySkillIndicate, mySkillTrackIndicate, mySkillRangeIndicate])
        {
            if (!indicator.IsAlive()) continue;
            indicator.SetState(usable);
            indicator.Obj.Position = position;
        }
        var control = MyControlManager.Instance!;
        if (myIndicateInfo!.DragType == IndicateDragType.Move) mySkillIndicate.Obj.Position = control.GetAimPos();
        else
        {
            var rotation = control.GetCurRotation(myBtn?.Drag, isDrag: true);
            mySkillIndicate.Obj.Rotation = rotation;
            if (mySkillTrackIndicate.IsAlive()) mySkillTrackIndicate.Obj.Rotation = rotation;
        }
        if (myIndicateInfo.SkillType == SkillIndicateInfo.CharacterSkill) UpdateScale(me, me.GetScale());
        else if (HeldWeapon is { } weapon) UpdateScale(me, weapon.Obj.WorldScale.X);
    }

    bool CanUse(MyCharacter me) => !myAlwaysShowCancel && myIndicateInfo!.SkillType switch
    {
        SkillIndicateInfo.WeaponSkill => HeldWeapon?.IsInCd() != true && me.CanDoSkill(myCurrentSkillId),
        SkillIndicateInfo.ThrowSkill => me.CanDoThrow(),
        SkillIndicateInfo.CharacterSkill => me.CanDoSkill(myCurrentSkillId),
        _ => true,
    };

    /// <summary>Scales the indicator together with the character or its weapon.</summary>
    public void UpdateScale(MyCharacter character, float scale)
    {
        if (character != MeManager.MainCharacter) return;
        if (mySkillIndicate.IsAlive()) mySkillIndicate.Obj.LocalScale = new(scale);
        if (mySkillTrackIndicate.IsAlive()) mySkillTrackIndicate.Obj.LocalScale = new(scale);
        if (mySkillRangeIndicate.IsAlive()) mySkillRangeIndicate.Obj.LocalScale = new(scale);

        // A larger weapon doesn't fly farther, so its indicator grows around the point where it lands.
        if (myIndicateInfo?.SkillType != SkillIndicateInfo.ThrowSkill || !mySkillIndicate.IsAlive()) return;
        var landing = myIndicateInfo.Offset * (throwDistanceScale / scale);
        mySkillIndicate.SetOffset(landing);
        if (mySkillTrackIndicate.IsAlive()) mySkillTrackIndicate.SetScale(new(1, 1, landing.Z));
    }

    // ---- hiding

    /// <param name="force">Hides the indicator immediately, even if it usually stays until its skill has started.</param>
    public void HideIndicate(bool force)
    {
        delayRoutine?.Stop();
        Remove(ref mySkillTrackIndicate);
        Remove(ref mySkillRangeIndicate);
        var isCanceled = force || myCancelRegion?.Canceled == true;
        if (!isCanceled && myIndicateInfo is { DelayHide: > 0 and var delay } && mySkillIndicate is { CanDoSkill: true })
        {
            myDelayHiding = true;
            delayRoutine = Run(HideAfterStart(delay));
            return;
        }
        Remove(ref mySkillIndicate);
        (mySkillStart, myDelayHiding, myCurrentSkillId) = (false, false, 0);
        (myIndicateInfo, myBtn, myCancelRegion) = (null, null, null);

        static void Remove(ref SkillIndicate? indicator)
        {
            if (indicator.IsAlive()) indicator.Obj.Destroy();
            indicator = null;
        }
    }

    /// <summary>
    /// Hides the indicator some time after its skill has started. If the server rejects the skill, it is hidden after a second.
    /// </summary>
    IEnumerator HideAfterStart(float delay)
    {
        const float startTimeout = 1;
        var startTime = Time.Seconds;
        while (!mySkillStart && Time.Seconds - startTime < startTimeout) yield return null;
        if (mySkillStart) yield return Wait.Seconds(delay);
        HideIndicate(force: true);
    }

    /// <summary>Some indicators are shown while their skill runs, for example as long as a shield is up.</summary>
    void ActionStarted(SceneObject obj, BaseAction action)
    {
        if (action is not SkillAction skill) return;
        if (IsShownWhileRunning(skill) && !myDelayHiding) ShowIndicate(skill.GetSkillID(), myBtn!, null, force: true);
        mySkillStart = true;
    }

    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (action is SkillAction skill && IsShownWhileRunning(skill)) HideIndicate(force: true);
    }

    bool IsShownWhileRunning(SkillAction skill) =>
        myBtn != null && GetInfo(SkillInfo.Find(skill.GetSkillID())) is { ShowOnSkillStart: true };
}
