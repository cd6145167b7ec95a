using System.Collections;
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows on the floor whom a held button would hit, and how far it reaches. Of several the last press has the mark; when it is let go, the one before
/// has it again.
/// </summary>
public sealed class IndicateManager : GameUIBase
{
    readonly List<HeldButton> held = [];
    readonly List<SkillIndicate> marks = [];
    HeldButton? shown, released;
    Routine? waiting;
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
        this.Listen(now.myCharacterEntity!, nameof(CharacterEntity.OnPropUpdated), (CharacterEntity _) => { isStale = true; });
    }

    // ---- who is held

    public void ShowIndicateDelay(int skillId, DragSkillButton btn, CancelSkillRegion? region) => Hold(skillId, btn, region, myDelay);

    public void ShowIndicate(int skillId, DragSkillButton btn, CancelSkillRegion? region, bool force)
    {
        if (force || !held.Exists(other => other.Button == btn)) Hold(skillId, btn, region, 0);
        held.Find(other => other.Button == btn)?.Due = 0;
        LateFrame();
    }

    void Hold(int skillId, DragSkillButton btn, CancelSkillRegion? region, float delay)
    {
        // The mark of the last skill may still wait for its end.
        if (myDelayHiding) HideIndicate(force: true);
        held.RemoveAll(other => other.Button == btn);
        released = null;
        if (MeManager.MainCharacterEntity is not { } me || GameEntityManager.Instance.GetEntityInfo(skillId) is not SkillInfo skill) return;
        var press = new HeldButton(btn, region, skill, me.CharacterInfo.SkillList.Contains(skillId) ? null : Weapon, Time.Seconds + delay);
        press.Measure(me);
        if (press.Mark.Shape != MarkShape.None) held.Add(press);
    }

    /// <summary>Where a button would strike that is held, or has just been let go; none if nobody has seen its mark.</summary>
    internal Aim? AimOf(DragSkillButton? button) => (released?.Button == button ? released : held.Find(press => press.Button == button))?.Aim;

    static Weapon? Weapon => MeManager.MainCharacter?.myEquipAgent.myWeapon;

    // ---- showing

    protected override void LateFrame()
    {
        if (myDelayHiding || MeManager.MainCharacter is not { } me) return;
        held.RemoveAll(static press => press.Weapon != null && press.Weapon != Weapon);
        var last = held.FindLast(static press => press.Due <= Time.Seconds);
        if (last != shown || isStale && last != null)
        {
            last?.Measure(me.myCharacterEntity!);
            Draw(last);
            isStale = false;
        }
        if (last != null) Follow(me, last);
    }

    void Draw(HeldButton? press)
    {
        foreach (var old in marks)
            if (old.IsAlive()) old.Obj.Destroy();
        marks.Clear();
        if ((shown = press) == null) return;
        var mark = press!.Mark;
        var own = myCustomIndicateNames.IndexOf(IndicateInfoManager.Instance.OfSkill(press.Skill.ClassId)?.IndicateName ?? "");
        var middle = mark.Ahead + mark.Length / 2;
        switch (mark.Shape)
        {
            case var _ when own >= 0: Make(myCustomIndicatePrefabs[own], mark.Ahead, mark.Width, mark.Length); break;
            case MarkShape.Disc: Make(myRangeSmallIndicate, middle, mark.Width / 2, mark.Width / 2); break;
            case MarkShape.Line: Make(myArrowIndicate, MathF.Max(0, mark.Ahead), mark.Width, mark.End - MathF.Max(0, mark.Ahead)); break;
            case MarkShape.Cone: Make(myConeIndicate, mark.Ahead, mark.Width, mark.Length); break;
            default:
                Make(myRangeSmallIndicate, 0, mark.Width / 2, mark.Width / 2);
                Make(myTrackIndicatePrefab, 0, 1, 1);
                if (mark.Shape == MarkShape.Place) Make(myRangeLargeIndicate, 0, mark.End - mark.Width / 2, mark.End - mark.Width / 2);
                break;
        }
    }

    void Make(SceneObject template, float ahead, float width, float length)
    {
        var mark = template.Copy(null, copy => copy.LocalPosition = MeManager.MainCharacter!.Obj.Position).Get<SkillIndicate>()!;
        if (shown!.Region is { } region) mark.Init(region);
        mark.SetOffset(new(0, 0, ahead));
        mark.SetScale(new(width, 1, length));
        marks.Add(mark);
    }

    void Follow(MyCharacter me, HeldButton press)
    {
        var (at, usable) = (me.Obj.Position, CanUse(me, press));
        var (control, walls) = (MyControlManager.Instance!, MyControlManager.Walls);
        var aims = press.Choose(walls, control.myMoveDir);
        var way = control.WayOf(press.Skill, press.Weapon, press.Button.Drag, aims);
        var (mark, dir) = (press.Mark, Space.Normal(way));
        // Where a wall stands the way ends.
        var end = mark.Shape is MarkShape.Line or MarkShape.Throw && press.StopsAtWalls && walls?.Ray(at, dir, mark.End, MeManager.MainGame!.NavMask) is { } wall ? wall : mark.End;
        if (mark.Shape == MarkShape.Line) marks[0].SetScale(new(mark.Width, 1, MathF.Max(0.01f, end - MathF.Max(0, mark.Ahead))));
        // A throw comes down at the end of its way.
        if (mark.Shape == MarkShape.Throw) way = dir * Math.Clamp(end, 0.1f, mark.End - mark.Width / 2);
        var enemy = press.Button.IsDrag ? null : aims.Meant(me.myCharacterEntity!, press.Skill, at, Space.Rotate(control.GetCurRotation(), Space.Forward));
        var aim = new Aim(press.Skill, way, at + way, enemy);
        press.Aim = aim;
        var hasPlace = mark.Shape is MarkShape.Place or MarkShape.Throw;
        for (var i = 0; i < marks.Count; i++)
        {
            var part = marks[i];
            part.SetState(usable);
            part.Obj.Position = hasPlace && i == 0 ? aim.Place : at;
            part.Obj.Rotation = Space.Look(way);
            foreach (var balls in part.myWays) balls.Lay(way.Length());
        }
    }

    bool CanUse(MyCharacter me, HeldButton press) => !myAlwaysShowCancel && IndicateInfoManager.Instance.OfSkill(press.Skill.ClassId)?.SkillType switch
    {
        SkillIndicateInfo.OfWeapon => press.Weapon?.IsInCd() != true && me.CanDoSkill(press.Skill.ClassId),
        SkillIndicateInfo.OfThrow => me.CanDoThrow(),
        SkillIndicateInfo.OfCharacter => me.CanDoSkill(press.Skill.ClassId) && me.myCharacterEntity!.Anger >= press.Skill.CostAnger,
        _ => true,
    };

    /// <summary>Marks grow with what an effect lets grow.</summary>
    public void UpdateScale(MyCharacter character, float scale)
    {
        if (character != MeManager.MainCharacter) return;
        foreach (var mark in marks) mark.Obj.LocalScale = new(scale);
    }

    // ---- hiding

    /// <param name="force">At once, also a mark that usually stays until its skill has begun.</param>
    /// <param name="btn">The button that is let go; none for all.</param>
    public void HideIndicate(bool force, DragSkillButton? btn = null)
    {
        released = held.Find(press => press.Button == btn);
        held.RemoveAll(press => btn == null || press.Button == btn);
        if (btn != null && shown?.Button != btn) return;
        // Whatever else is held has its mark back at once.
        if (!force && held.Count == 0 && shown is { Region: not { Canceled: true } } last && IndicateInfoManager.Instance.OfSkill(last.Skill.ClassId) is { DelayHide: not 0 } info && marks[0].CanDoSkill)
        {
            myDelayHiding = true;
            foreach (var mark in marks[1..]) mark.Obj.Destroy();
            waiting?.Stop();
            waiting = Run(HideAfterStart(info.DelayHide));
            return;
        }
        waiting?.Stop();
        (mySkillStart, myDelayHiding) = (false, false);
        Draw(null);
    }

    /// <summary>A skill that is refused never begins, and its mark mustn't lie about for ever.</summary>
    IEnumerator HideAfterStart(float delay)
    {
        const float patience = 1;
        for (var since = Time.Seconds; !mySkillStart && Time.Seconds - since < patience;) yield return null;
        if (mySkillStart) yield return Wait.Seconds(delay);
        HideIndicate(force: true);
    }

    void ActionStarted(SceneObject obj, BaseAction action)
    {
        mySkillStart |= action.myEntity is SkillActionEntity or ThrowWeaponActionEntity;
        if (HeldFor(action) is { } press) press.Due = Time.Seconds;
    }

    /// <summary>Stars may end it while its button is still held. Then it begins again by itself.</summary>
    void ActionEnded(SceneObject obj, BaseAction? action, bool isBreak)
    {
        if (HeldFor(action) is { } press) press.Due = double.PositiveInfinity;
    }

    /// <summary>The button of a skill that shows its mark as long as it lasts.</summary>
    HeldButton? HeldFor(BaseAction? action) => action is SkillAction skill && IndicateInfoManager.Instance.OfSkill(skill.GetSkillID())?.ShowOnSkillStart == true
        ? held.Find(press => press.Skill.ClassId == skill.GetSkillID()) : null;
}
