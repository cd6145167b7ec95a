using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Guide events, from which tutorial scripts are built.</summary>
public class GuideEventTests : MatchTest
{
    readonly List<string> fired = [];

    /// <summary>Reports when its event fires.</summary>
    sealed class Reporter : GuideBehaviourBase
    {
        public Action OnFired = static () => { };

        protected override void DoBehaviourImpl() => OnFired();
    }

    /// <summary>Fires only when the test tells it to.</summary>
    sealed class ManualEvent : GuideEventBase;

    /// <summary>Adds an event to the scene, and records its name whenever it fires.</summary>
    T AddEvent<T>(string name, Action<T> configure) where T : GuideEventBase, new()
    {
        var obj = new SceneObject(name) { Active = false };
        var guideEvent = obj.Add<T>();
        configure(guideEvent);
        var reporter = obj.Add<Reporter>();
        reporter.myEvent = guideEvent;
        reporter.OnFired = () => fired.Add(name);
        obj.Active = true;
        return guideEvent;
    }

    static AttachBtnMessageUI? Tip => Scenes.Find<AttachBtnMessageUI>();

    string TakeFired()
    {
        var all = string.Join(" ", fired);
        fired.Clear();
        return all;
    }

    [Fact]
    public void Events_fire_after_their_delay_and_once_or_repeatedly_as_configured()
    {
        Enter(Vector3.Zero);
        var first = AddEvent<ManualEvent>("first", static _ => { });
        AddEvent<StartEvent>("again", e => e.myPreEvent = first);
        AddEvent<StartEvent>("once", e => (e.myPreEvent, e.myTriggerOnce) = (first, true));
        AddEvent<StartEvent>("late", e => (e.myPreEvent, e.myFireDelay) = (first, 2));
        var slow = AddEvent<ManualEvent>("forced", e => (e.myPreEvent, e.myForceFireDelay, e.myTriggerOnce) = (first, 3, true));

        first.Fire();
        Assert.Equal("first again once", TakeFired());
        Run(1);
        first.Fire();
        Assert.Equal("first again", TakeFired());
        Run(1.1);
        Assert.Equal("late", TakeFired());
        Run(1.1);
        Assert.Equal("late forced", string.Join(" ", TakeFired().Split(' ').Order().Reverse()));
        slow.Fire();
        Run(2);
        Assert.Equal("", TakeFired());
    }

    [Fact]
    public void Events_fire_for_conditions_that_already_hold_and_again_after_a_change()
    {
        Enter(Vector3.Zero, new(3, 0, 0));
        AddEvent<WaitObjEvent>("gone", static e => (e.myPath, e.myDissappear) = ("Nobody", true));
        AddEvent<MoveInOutTargetEvent>("left", static e => (e.myTarget, e.myTargetRange, e.myOut) = (Toy(1).Obj, 1, true));
        AddEvent<MoveInNearestMonsterEvent>("near", static e => e.myTargetRange = 1);
        AddEvent<MoveOutNearestMonsterEvent>("far", static e => e.myTargetRange = 1);
        Run(Frame);
        Assert.Equal("gone far", TakeFired());
        Me.SetPosition(new(2.5f, 0, 0));
        Run(2 * Frame);
        Assert.Equal("near", TakeFired());
        Me.SetPosition(Vector3.Zero);
        Run(2 * Frame);
        Assert.Equal("left far", TakeFired());
    }

    [Fact]
    public void The_arrival_event_waits_for_the_slide_after_the_run()
    {
        Enter(Vector3.Zero, new(3, 0, 0));
        new SceneObject("Guide").Add<GuideManager>().AddObject("Runner", Toy(1).Obj);
        AddEvent<CharacterMoveEndEvent>("arrived", static e => e.mySourcePath = "Runner");
        var run = Walk(Toy(1), Vector3.UnitZ);
        Toy(1).myActionAgent.DoAction(run);
        Run(0.3);
        var slide = new SlideActionEntity { StartPos = Toy(1).Obj.Position, NDir = Vector3.UnitZ, NSpd = 3, Dec = 100_000 };
        Do(Toy(1), slide, new ActionEndInfo { Cookie = run.Cookie });
        Run(Frame);
        Assert.Equal("", TakeFired());
        Run(0.5);
        Assert.Equal("arrived", TakeFired());
    }

    [Theory, InlineData(2, false), InlineData(3, true)]
    public void The_reminder_of_the_open_gate_closes_on_a_click_but_not_by_accident(int knockOuts, bool hasSeenEnough)
    {
        Enter(Vector3.Zero);
        var tip = Templates.Find("Match/ExitTip")!.Copy<GameNoviceMonsterDialog>(Scenes.Find<GameUIManager>()!.Obj);
        var isGone = false;
        tip.OnMovedDown = () => isGone = true;
        tip.Init(knockOuts);
        Assert.Equal((hasSeenEnough, !hasSeenEnough), (tip.myText1.Obj.Active, tip.myText2.Obj.Active));
        Run(1);
        tip.myBtn!.Click();
        Run(1);
        Assert.Equal(tip.myUpPos, tip.Obj.Area!.AnchoredPosition);
        Run(2);
        tip.myBtn.Click();
        Run(1);
        Assert.True(isGone);
        Assert.False(tip.IsAlive());
    }

    [Fact]
    public void A_new_tip_at_a_button_does_not_disappear_together_with_the_previous_one()
    {
        Enter(Vector3.Zero);
        new SceneObject("Guide").Add<GuideManager>();
        var tip = Templates.Find("Match/_TutorialTip")!;
        ShowTip("cancel", seconds: 1);
        Run(0.5);
        ShowTip("save", seconds: 0);
        Run(2);
        Assert.Equal("Save", Tip?.myText.Content);
        Tip!.DestroyUI();
        Run(0.1);
        ShowTip("cancel", seconds: 1);
        Run(0.9);
        Assert.Equal(("Cancel", 1), (Tip?.myText.Content, Tip?.myCanvasGroup.Opacity));
        Run(0.5);
        Assert.Null(Tip);

        void ShowTip(string text, float seconds)
        {
            var shown = new SceneObject("Step") { Active = false };
            var step = shown.Add<ManualEvent>();
            var behaviour = shown.Add<AttachBtnMessageBehaviour>();
            (behaviour.myEvent, behaviour.myPath, behaviour.myPrefab) = (step, "Usual/Attack", tip);
            (behaviour.myMsg, behaviour.myDisappearTime) = (text, seconds);
            shown.Active = true;
            step.Fire();
        }
    }

    [Fact]
    public void Objects_are_found_by_their_alias_and_again_after_they_were_recreated()
    {
        Enter(Vector3.Zero);
        var guide = new SceneObject("Guide").Add<GuideManager>();
        guide.myPaths = ["thief"];
        guide.myAlias = ["Duster"];
        Assert.Null(guide.GetObject("thief"));
        var first = new SceneObject("Duster");
        Assert.Equal(first, guide.GetObject("thief"));
        first.DestroyNow();
        var second = new SceneObject("Duster");
        Assert.Equal(second, guide.GetObject("thief"));

        Time.Scale = 0;
        guide.Obj.DestroyNow();
        Assert.Equal(1, Time.Scale);
    }
}
