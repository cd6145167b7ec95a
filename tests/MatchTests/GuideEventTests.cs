using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>How the script of a lesson hangs together.</summary>
public class GuideEventTests : MatchTest
{
    readonly List<string> told = [];

    /// <summary>Tells when its event comes.</summary>
    sealed class Note : GuideBehaviourBase
    {
        public Action Tell = static () => { };

        protected override void DoBehaviourImpl() => Tell();
    }

    /// <summary>Comes only when it is told to.</summary>
    sealed class ByHand : GuideEventBase;

    /// <summary>Puts an event into the scene, and lets it tell its name when it comes.</summary>
    T Put<T>(string name, Action<T> set) where T : GuideEventBase, new()
    {
        var obj = new SceneObject(name) { Active = false };
        var one = obj.Add<T>();
        set(one);
        var note = obj.Add<Note>();
        note.myEvent = one;
        note.Tell = () => told.Add(name);
        obj.Active = true;
        return one;
    }

    string Told()
    {
        var all = string.Join(" ", told);
        told.Clear();
        return all;
    }

    [Fact]
    public void Events_come_as_often_and_as_late_as_they_are_told()
    {
        Enter(Vector3.Zero);
        var first = Put<ByHand>("first", static _ => { });
        Put<StartEvent>("again", one => one.myPreEvent = first);
        Put<StartEvent>("once", one => (one.myPreEvent, one.myTriggerOnce) = (first, true));
        Put<StartEvent>("late", one => (one.myPreEvent, one.myFireDelay) = (first, 2));
        var slow = Put<ByHand>("forced", one => (one.myPreEvent, one.myForceFireDelay, one.myTriggerOnce) = (first, 3, true));

        first.Fire();
        Assert.Equal("first again once", Told());
        Run(1);
        first.Fire();
        Assert.Equal("first again", Told());
        Run(1.1);
        Assert.Equal("late", Told());
        Run(1.1);
        Assert.Equal("late forced", string.Join(" ", Told().Split(' ').Order().Reverse()));
        slow.Fire();
        Run(2);
        Assert.Equal("", Told());
    }

    [Fact]
    public void What_an_event_waits_for_may_have_happened_may_vanish_and_come_back()
    {
        Enter(Vector3.Zero, new(3, 0, 0));
        Put<WaitObjEvent>("gone", static one => (one.myPath, one.myDissappear) = ("Nobody", true));
        Put<MoveInOutTargetEvent>("left", static one => (one.myTarget, one.myTargetRange, one.myOut) = (Toy(1).Obj, 1, true));
        Put<MoveInNearestMonsterEvent>("near", static one => one.myTargetRange = 1);
        Put<MoveOutNearestMonsterEvent>("far", static one => one.myTargetRange = 1);
        Run(Frame);
        Assert.Equal("gone far", Told());
        Me.SetPosition(new(2.5f, 0, 0));
        Run(2 * Frame);
        Assert.Equal("near", Told());
        Me.SetPosition(Vector3.Zero);
        Run(2 * Frame);
        Assert.Equal("left far", Told());
    }

    [Fact]
    public void Who_arrives_has_stopped_sliding_too()
    {
        Enter(Vector3.Zero, new(3, 0, 0));
        new SceneObject("Guide").Add<GuideManager>().AddObject("Runner", Toy(1).Obj);
        Put<CharacterMoveEndEvent>("arrived", static one => one.mySourcePath = "Runner");
        var run = Walk(Toy(1), Vector3.UnitZ);
        Toy(1).myActionAgent.DoAction(run);
        Run(0.3);
        var slide = new SlideActionEntity { StartPos = Toy(1).Obj.Position, NDir = Vector3.UnitZ, NSpd = 3, Dec = 100_000 };
        Do(Toy(1), slide, new ActionEndInfo { Cookie = run.Cookie });
        Run(Frame);
        Assert.Equal("", Told());
        Run(0.5);
        Assert.Equal("arrived", Told());
    }

    [Theory, InlineData(2, false), InlineData(3, true)]
    public void The_reminder_of_the_open_gate_goes_when_it_is_touched_but_not_by_accident(int knockOuts, bool hasSeenEnough)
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
    public void Objects_are_found_by_other_names_and_again_when_they_have_come_anew()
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
