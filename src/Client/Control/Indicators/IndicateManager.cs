using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows on the ground where the skill of a held button would hit. If several buttons are held, only the last one pressed has an indicator;
/// when it is released, the previous one gets it back.
/// </summary>
public sealed class IndicateManager : GameUIBase
{
    readonly List<HeldButton> heldButtons = [];
    readonly List<SkillIndicate> indicators = [];
    HeldButton? shownButton, releasedButton;
    Routine? hideRoutine;
    bool mySkillStart, myDelayHiding, isHitAreaStale;

    public SceneObject myRangeSmallIndicate, myRangeLargeIndicate, myArrowIndicate, myConeIndicate, myTrackIndicatePrefab;

    /// <summary>Names of the custom indicators.</summary>
    public List<string> myCustomIndicateNames = [];

    /// <summary>Templates of the custom indicators, in the order of their names.</summary>
    public List<SceneObject> myCustomIndicatePrefabs = [];

    /// <summary>Seconds that a button must be held before its indicator appears. Dragging shows it immediately.</summary>
    public float myDelay = 0.2f;

    /// <summary>Shows all indicators as unusable.</summary>
    public bool myAlwaysShowCancel;

    public static IndicateManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDisabled() => HideIndicate(force: true);

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        this.StopListening(previous?.myActionAgent);
        this.StopListening(previous?.myCharacterEntity);
        if (previous != null) HideIndicate(force: true);
        if (current == null) return;
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        this.Listen(current.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEnded);
        this.Listen(current.myCharacterEntity!, nameof(CharacterEntity.OnPropUpdated), () => { isHitAreaStale = true; });
    }

    // ---- held buttons

    public void ShowIndicateDelay(int skillId, DragSkillButton btn, CancelSkillRegion? region) =>
        AddHeldButton(skillId, btn, region, myDelay);

    public void ShowIndicate(int skillId, DragSkillButton btn, CancelSkillRegion? region, bool force)
    {
        if (force || !heldButtons.Exists(other => other.Button == btn)) AddHeldButton(skillId, btn, region, 0);
        heldButtons.Find(other => other.Button == btn)?.VisibleFrom = 0;
        LateFrame();
    }

    void AddHeldButton(int skillId, DragSkillButton btn, CancelSkillRegion? region, float delay)
    {
        // Hide the previous skill's indicator now, in case it is still waiting to disappear.
        if (myDelayHiding) HideIndicate(force: true);
        heldButtons.RemoveAll(other => other.Button == btn);
        releasedButton = null;
        if (MeManager.MainCharacterEntity is not { } me || SkillInfo.Find(skillId) is not { } skill) return;
        var weapon = me.CharacterInfo.SkillList.Contains(skillId) ? null : HeldWeapon;
        var press = new HeldButton(btn, region, skill, weapon, Time.Seconds + delay);
        press.UpdateHitArea(me);
        if (press.Settings != null && press.HitArea.Shape != SkillAreaShape.None) heldButtons.Add(press);
    }

    /// <summary>Returns the aim of a button that is held or was just released; null if its indicator was never visible.</summary>
    internal Aim? GetAim(DragSkillButton? button)
    {
        var press = releasedButton?.Button == button ? releasedButton : heldButtons.Find(press => press.Button == button);
        return press?.Aim;
    }

    static Weapon? HeldWeapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    // ---- showing

    protected override void LateFrame()
    {
        if (myDelayHiding || MeManager.MainCharacter is not { } me) return;
        heldButtons.RemoveAll(static press => press.Weapon != null && press.Weapon != HeldWeapon);
        var last = heldButtons.FindLast(static press => press.VisibleFrom <= Time.Seconds);
        if (last != shownButton || isHitAreaStale && last != null)
        {
            last?.UpdateHitArea(me.myCharacterEntity!);
            RebuildIndicators(last);
            isHitAreaStale = false;
        }
        if (last != null) Follow(me, last);
    }

    void RebuildIndicators(HeldButton? press)
    {
        foreach (var old in indicators)
            if (old.IsAlive()) old.Obj.Destroy();
        indicators.Clear();
        shownButton = press;
        if (press == null) return;
        var area = press.HitArea;
        var custom = myCustomIndicatePrefabs.GetByKey(press.Settings!.IndicateName, myCustomIndicateNames);
        if (custom != null) CreateIndicator(custom, area.Ahead, area.Width, area.Length);
        else CreateStandardIndicators(area);
        indicators[0].myRoot.LocalPosition += press.Settings.Offset with { Z = 0 };
        if (press.RangeRadius > 0) CreateIndicator(myRangeLargeIndicate, 0, press.RangeRadius, press.RangeRadius);
    }

    void CreateStandardIndicators(SkillArea area)
    {
        var radius = area.Width / 2;
        switch (area.Shape)
        {
            case SkillAreaShape.Disc: CreateIndicator(myRangeSmallIndicate, area.Ahead + area.Length / 2, radius, radius); break;
            case SkillAreaShape.Line:
                CreateIndicator(myArrowIndicate, GetLineStart(area), area.Width, area.End - GetLineStart(area));
                break;
            case SkillAreaShape.Cone: CreateIndicator(myConeIndicate, area.Ahead, area.Width, area.Length); break;
            default:
                CreateIndicator(myRangeSmallIndicate, 0, radius, radius);
                CreateIndicator(myTrackIndicatePrefab, 0, 1, 1);
                break;
        }
    }

    /// <summary>Returns where the indicator of a line starts: the part inside the toy isn't shown.</summary>
    static float GetLineStart(SkillArea line) => MathF.Max(0, line.Ahead);

    void CreateIndicator(SceneObject template, float ahead, float width, float length)
    {
        var indicator = template.Copy(null, copy => copy.LocalPosition = MeManager.MainCharacter!.Obj.Position).Get<SkillIndicate>()!;
        if (shownButton!.Region is { } region) indicator.Init(region);
        indicator.SetOffset(new(0, 0, ahead));
        indicator.SetScale(new(width, 1, length));
        indicators.Add(indicator);
    }

    /// <summary>Moves the indicators to where the skill would hit now.</summary>
    void Follow(MyCharacter me, HeldButton press)
    {
        var usable = CanUse(me, press);
        var aim = ComputeAim(me, press);
        press.Aim = aim;
        var hasPlace = press.HitArea.Shape is SkillAreaShape.Place or SkillAreaShape.Throw;
        for (var i = 0; i < indicators.Count; i++)
        {
            var indicator = indicators[i];
            indicator.SetState(usable);
            indicator.Obj.Position = hasPlace && i == 0 ? aim.Position : me.Obj.Position;
            indicator.Obj.Rotation = Space.LookAlong(aim.Offset);
            foreach (var trajectory in indicator.myWays) trajectory.SetLength(aim.Offset.Length());
        }
    }

    Aim ComputeAim(MyCharacter me, HeldButton press)
    {
        var control = MyControlManager.Instance!;
        var walls = MyControlManager.Walls;
        var position = me.Obj.Position;
        var area = press.HitArea;
        var autoAim = press.CreateAutoAim(walls, control.ChoosingDir);
        var aimVector = control.GetAimVector(press.Skill, press.Weapon, press.Button.Drag, autoAim);
        var dir = Space.NormalizeOrZero(aimVector);

        var range = area.End;
        // Walls shorten the range.
        if (press.StopsAtWalls && area.Shape is SkillAreaShape.Line or SkillAreaShape.Throw)
            range = walls?.Raycast(position, dir, range, MeManager.MainGame!.NavMask) ?? range;
        if (area.Shape == SkillAreaShape.Line) indicators[0].SetScale(new(area.Width, 1, MathF.Max(0.01f, range - GetLineStart(area))));
        // A throw lands at the end of its path.
        if (area.Shape == SkillAreaShape.Throw) aimVector = dir * Math.Clamp(range, 0.1f, area.End - area.Width / 2);

        var enemy = press.Button.IsDrag ? null : autoAim.FindTarget(me.myCharacterEntity!, press.Skill, position, control.AttackDirection);
        return new(press.Skill, aimVector, position + aimVector, enemy);
    }

    bool CanUse(MyCharacter me, HeldButton press)
    {
        if (myAlwaysShowCancel) return false;
        var skill = press.Skill;
        return press.Settings!.SkillType switch
        {
            SkillIndicateInfo.WeaponSkill => press.Weapon?.IsInCd() != true && me.CanDoSkill(skill.ClassId),
            SkillIndicateInfo.ThrowSkill => me.CanDoThrow(),
            SkillIndicateInfo.CharacterSkill => me.CanDoSkill(skill.ClassId) && me.myCharacterEntity!.Anger >= skill.CostAnger,
            _ => true,
        };
    }

    /// <summary>Scales the indicators together with a weapon that an effect makes larger.</summary>
    public void UpdateScale(MyCharacter character, float scale)
    {
        if (character != MeManager.MainCharacter) return;
        foreach (var indicator in indicators) indicator.Obj.LocalScale = new(scale);
    }

    // ---- hiding

    /// <param name="force">Hides the indicator immediately, even if it usually stays until its skill has started.</param>
    /// <param name="btn">The released button; null for all buttons.</param>
    public void HideIndicate(bool force, DragSkillButton? btn = null)
    {
        releasedButton = heldButtons.Find(press => press.Button == btn);
        heldButtons.RemoveAll(press => btn == null || press.Button == btn);
        if (btn != null && shownButton?.Button != btn) return;
        hideRoutine?.Stop();
        var hideDelay = force ? 0 : GetHideDelay(shownButton);
        if (hideDelay == 0)
        {
            (mySkillStart, myDelayHiding) = (false, false);
            RebuildIndicators(null);
            return;
        }
        myDelayHiding = true;
        foreach (var indicator in indicators[1..]) indicator.Obj.Destroy();
        hideRoutine = Run(HideAfterStart(hideDelay));
    }

    /// <summary>Returns how many seconds the indicator stays after its skill has started; 0 if it disappears immediately.</summary>
    float GetHideDelay(HeldButton? press)
    {
        // If another button is held, hide this indicator immediately, so that the other one returns.
        if (press == null || heldButtons.Count > 0 || press.Region?.Canceled == true) return 0;
        return indicators is [{ CanDoSkill: true }, ..] ? press.Settings!.DelayHide : 0;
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

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        mySkillStart |= action.myEntity is SkillActionEntity or ThrowWeaponActionEntity;
        if (FindHeldButton(action) is { } press) press.VisibleFrom = Time.Seconds;
    }

    /// <summary>Hides the indicator but keeps the button, because a skill that was ended by a stun starts again automatically.</summary>
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (FindHeldButton(action) is { } press) press.VisibleFrom = double.PositiveInfinity;
    }

    /// <summary>Returns the held button of a skill whose indicator is visible while the skill runs, or null.</summary>
    HeldButton? FindHeldButton(BaseAction? action) =>
        heldButtons.Find(press => press.Settings!.ShowOnSkillStart && press.Skill.ClassId == (action as SkillAction)?.GetSkillID());
}
