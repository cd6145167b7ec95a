using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows on the floor whom a held button would hit, and how far it reaches. Of several the last press has the mark; when it is let go, the
/// one before has it again.
/// </summary>
public sealed class IndicateManager : GameUIBase
{
    readonly List<HeldButton> heldButtons = [];
    readonly List<SkillIndicate> indicators = [];
    HeldButton? shown, released;
    Routine? hideRoutine;
    bool mySkillStart, myDelayHiding, isStale;

    public SceneObject myRangeSmallIndicate, myRangeLargeIndicate, myArrowIndicate, myConeIndicate, myTrackIndicatePrefab;

    /// <summary>Marks of their own, by the names at the same places.</summary>
    public List<string> myCustomIndicateNames = [];
    public List<SceneObject> myCustomIndicatePrefabs = [];

    /// <summary>Seconds that a button is held before the mark shows. A drag shows it at once.</summary>
    public float myDelay = 0.2f;

    /// <summary>Shows all marks as if nothing could be done.</summary>
    public bool myAlwaysShowCancel;

    public static IndicateManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;
    protected override void WhenDisabled() => HideIndicate(force: true);

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        this.StopListening(previous?.myActionAgent);
        this.StopListening(previous?.myCharacterEntity);
        if (previous != null) HideIndicate(force: true);
        if (now == null) return;
        this.Listen(now.myActionAgent, nameof(ActionAgent.OnActionStart), ActionStarted);
        this.Listen(now.myActionAgent, nameof(ActionAgent.OnActionEnd), ActionEnded);
        this.Listen(now.myCharacterEntity!, nameof(CharacterEntity.OnPropUpdated), () => { isStale = true; });
    }

    // ---- who is held

    public void ShowIndicateDelay(int skillId, DragSkillButton btn, CancelSkillRegion? region) => AddHeldButton(skillId, btn, region, myDelay);

    public void ShowIndicate(int skillId, DragSkillButton btn, CancelSkillRegion? region, bool force)
    {
        if (force || !heldButtons.Exists(other => other.Button == btn)) AddHeldButton(skillId, btn, region, 0);
        heldButtons.Find(other => other.Button == btn)?.VisibleFrom = 0;
        LateFrame();
    }

    void AddHeldButton(int skillId, DragSkillButton btn, CancelSkillRegion? region, float delay)
    {
        // The mark of the last skill may still wait for its end.
        if (myDelayHiding) HideIndicate(force: true);
        heldButtons.RemoveAll(other => other.Button == btn);
        released = null;
        if (MeManager.MainCharacterEntity is not { } me || SkillInfo.Find(skillId) is not { } skill) return;
        var weapon = me.CharacterInfo.SkillList.Contains(skillId) ? null : Weapon;
        var press = new HeldButton(btn, region, skill, weapon, Time.Seconds + delay);
        press.UpdateHitArea(me);
        if (press.HitArea.Shape != SkillAreaShape.None) heldButtons.Add(press);
    }

    /// <summary>Where a button would strike that is held, or has just been let go; none if nobody has seen its mark.</summary>
    internal Aim? GetAim(DragSkillButton? button)
    {
        var press = released?.Button == button ? released : heldButtons.Find(press => press.Button == button);
        return press?.Aim;
    }

    static Weapon? Weapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    // ---- showing

    protected override void LateFrame()
    {
        if (myDelayHiding || MeManager.MainCharacter is not { } me) return;
        heldButtons.RemoveAll(static press => press.Weapon != null && press.Weapon != Weapon);
        var last = heldButtons.FindLast(static press => press.VisibleFrom <= Time.Seconds);
        if (last != shown || isStale && last != null)
        {
            last?.UpdateHitArea(me.myCharacterEntity!);
            RebuildIndicators(last);
            isStale = false;
        }
        if (last != null) Follow(me, last);
    }

    void RebuildIndicators(HeldButton? press)
    {
        foreach (var old in indicators)
            if (old.IsAlive()) old.Obj.Destroy();
        indicators.Clear();
        shown = press;
        if (press == null) return;
        var mark = press.HitArea;
        var name = IndicateInfoManager.Instance.FindForSkill(press.Skill.ClassId)?.IndicateName ?? "";
        if (myCustomIndicatePrefabs.GetByKey(name, myCustomIndicateNames) is { } own)
        {
            CreateIndicator(own, mark.Ahead, mark.Width, mark.Length);
            return;
        }
        var radius = mark.Width / 2;
        var farthest = mark.End - radius;
        switch (mark.Shape)
        {
            case SkillAreaShape.Disc: CreateIndicator(myRangeSmallIndicate, mark.Ahead + mark.Length / 2, radius, radius); break;
            case SkillAreaShape.Line: CreateIndicator(myArrowIndicate, StartOf(mark), mark.Width, mark.End - StartOf(mark)); break;
            case SkillAreaShape.Cone: CreateIndicator(myConeIndicate, mark.Ahead, mark.Width, mark.Length); break;
            default:
                CreateIndicator(myRangeSmallIndicate, 0, radius, radius);
                CreateIndicator(myTrackIndicatePrefab, 0, 1, 1);
                if (mark.Shape == SkillAreaShape.Place) CreateIndicator(myRangeLargeIndicate, 0, farthest, farthest);
                break;
        }
    }

    /// <summary>A line that begins within the toy is only seen before it.</summary>
    static float StartOf(SkillArea line) => MathF.Max(0, line.Ahead);

    void CreateIndicator(SceneObject template, float ahead, float width, float length)
    {
        var mark = template.Copy(null, copy => copy.LocalPosition = MeManager.MainCharacter!.Obj.Position).Get<SkillIndicate>()!;
        if (shown!.Region is { } region) mark.Init(region);
        mark.SetOffset(new(0, 0, ahead));
        mark.SetScale(new(width, 1, length));
        indicators.Add(mark);
    }

    /// <summary>Lays the marks to where the button would strike now.</summary>
    void Follow(MyCharacter me, HeldButton press)
    {
        var usable = CanUse(me, press);
        var aim = ComputeAim(me, press);
        press.Aim = aim;
        var hasPlace = press.HitArea.Shape is SkillAreaShape.Place or SkillAreaShape.Throw;
        for (var i = 0; i < indicators.Count; i++)
        {
            var part = indicators[i];
            part.SetState(usable);
            part.Obj.Position = hasPlace && i == 0 ? aim.Place : me.Obj.Position;
            part.Obj.Rotation = Space.LookAlong(aim.Way);
            foreach (var balls in part.myWays) balls.SetLength(aim.Way.Length());
        }
    }

    Aim ComputeAim(MyCharacter me, HeldButton press)
    {
        var control = MyControlManager.Instance!;
        var walls = MyControlManager.Walls;
        var at = me.Obj.Position;
        var mark = press.HitArea;
        var aims = press.CreateAutoAim(walls, control.myMoveDir);
        var way = control.GetAimVector(press.Skill, press.Weapon, press.Button.Drag, aims);
        var dir = Space.Normal(way);

        var end = mark.End;
        // Where a wall stands the way ends.
        if (press.StopsAtWalls && mark.Shape is SkillAreaShape.Line or SkillAreaShape.Throw)
            end = walls?.Raycast(at, dir, end, MeManager.MainGame!.NavMask) ?? end;
        if (mark.Shape == SkillAreaShape.Line) indicators[0].SetScale(new(mark.Width, 1, MathF.Max(0.01f, end - StartOf(mark))));
        // A throw comes down at the end of its way.
        if (mark.Shape == SkillAreaShape.Throw) way = dir * Math.Clamp(end, 0.1f, mark.End - mark.Width / 2);

        var enemy = press.Button.IsDrag ? null : aims.FindTarget(me.myCharacterEntity!, press.Skill, at, control.CurDir);
        return new(press.Skill, way, at + way, enemy);
    }

    bool CanUse(MyCharacter me, HeldButton press)
    {
        if (myAlwaysShowCancel) return false;
        var skill = press.Skill;
        return IndicateInfoManager.Instance.FindForSkill(skill.ClassId)?.SkillType switch
        {
            SkillIndicateInfo.WeaponSkill => press.Weapon?.IsInCd() != true && me.CanDoSkill(skill.ClassId),
            SkillIndicateInfo.ThrowSkill => me.CanDoThrow(),
            SkillIndicateInfo.CharacterSkill => me.CanDoSkill(skill.ClassId) && me.myCharacterEntity!.Anger >= skill.CostAnger,
            _ => true,
        };
    }

    /// <summary>Marks grow with what an effect lets grow.</summary>
    public void UpdateScale(MyCharacter character, float scale)
    {
        if (character != MeManager.MainCharacter) return;
        foreach (var mark in indicators) mark.Obj.LocalScale = new(scale);
    }

    // ---- hiding

    /// <param name="force">At once, also a mark that usually stays until its skill has begun.</param>
    /// <param name="btn">The button that is let go; none for all.</param>
    public void HideIndicate(bool force, DragSkillButton? btn = null)
    {
        released = heldButtons.Find(press => press.Button == btn);
        heldButtons.RemoveAll(press => btn == null || press.Button == btn);
        if (btn != null && shown?.Button != btn) return;
        hideRoutine?.Stop();
        var stay = force ? 0 : GetHideDelay(shown);
        if (stay == 0)
        {
            (mySkillStart, myDelayHiding) = (false, false);
            RebuildIndicators(null);
            return;
        }
        myDelayHiding = true;
        foreach (var mark in indicators[1..]) mark.Obj.Destroy();
        hideRoutine = Run(HideAfterStart(stay));
    }

    /// <summary>Seconds for which a mark stays once its skill has begun; 0 if it goes at once.</summary>
    float GetHideDelay(HeldButton? press)
    {
        // Whatever else is held has its mark back at once.
        if (press == null || heldButtons.Count > 0 || press.Region?.Canceled == true) return 0;
        var stay = IndicateInfoManager.Instance.FindForSkill(press.Skill.ClassId)?.DelayHide ?? 0;
        return stay != 0 && indicators[0].CanDoSkill ? stay : 0;
    }

    /// <summary>A skill that is refused never begins, and its mark mustn't lie about for ever.</summary>
    IEnumerator HideAfterStart(float delay)
    {
        const float patience = 1;
        var since = Time.Seconds;
        while (!mySkillStart && Time.Seconds - since < patience) yield return null;
        if (mySkillStart) yield return Wait.Seconds(delay);
        HideIndicate(force: true);
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        mySkillStart |= action.myEntity is SkillActionEntity or ThrowWeaponActionEntity;
        if (FindHeldButton(action) is { } press) press.VisibleFrom = Time.Seconds;
    }

    /// <summary>Stars may end it while its button is still held. Then it begins again by itself.</summary>
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (FindHeldButton(action) is { } press) press.VisibleFrom = double.PositiveInfinity;
    }

    /// <summary>The button of a skill that shows its mark as long as it lasts.</summary>
    HeldButton? FindHeldButton(BaseAction? action)
    {
        if (action is not SkillAction skill) return null;
        var id = skill.GetSkillID();
        var showsOn = IndicateInfoManager.Instance.FindForSkill(id)?.ShowOnSkillStart == true;
        return showsOn ? heldButtons.Find(press => press.Skill.ClassId == id) : null;
    }
}
