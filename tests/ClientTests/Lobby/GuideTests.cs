using Client;
using ClientTests.Framework;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>Hints that show a player what is new.</summary>
public class GuideTests : InterfaceTest
{
    sealed class Step : UIGuideBehaviour
    {
        public int Shown;

        protected override void DoImpl() => Shown++;
    }

    sealed class Moment : UIGuideEvent
    {
        protected override void StartImpl() { }
        public void Come() => FireSoon();
    }

    static void Run(double seconds)
    {
        for (; seconds > 0; seconds -= 0.02) Loop.Step(0.02);
    }

    [Fact]
    public void Steps_follow_each_other_and_what_is_left_when_they_end_is_never_shown()
    {
        var obj = new SceneObject("guide");
        var steps = Enumerable.Range(0, 3).Select(_ => obj.Add<Step>()).ToList();
        var sequence = obj.Add<UIGuideSequenceBehaviour>();
        sequence.myBehaviourList = [.. steps];
        var closed = 0;
        sequence.OnClose += _ => closed++;
        sequence.Do();
        sequence.Do();
        steps[0].Close();
        Assert.Equal([1, 1, 0], steps.Select(step => step.Shown));
        sequence.Close();
        steps[1].Close();
        Assert.Equal([1, 1, 0], steps.Select(step => step.Shown));
        Assert.Equal(1, closed);
    }

    [Fact]
    public void A_moment_runs_a_step_as_often_as_it_may()
    {
        var obj = new SceneObject("guide");
        var moment = obj.Add<Moment>();
        var step = new SceneObject("step") { Active = false }.Add<Step>();
        (step.myEvent, step.myRunTimes) = (moment, 2);
        step.Obj.Active = true;
        Run(0.1);
        for (var i = 0; i < 3; i++)
        {
            moment.Come();
            Run(0.1);
            step.Close();
        }
        Assert.Equal(2, step.Shown);
    }
}

/// <summary>When the hints come.</summary>
public class GuideWatcherTests : World.MatchTest
{
    [Fact]
    public void A_guide_that_repeats_ends_when_its_event_comes_again_and_a_login_starts_no_other()
    {
        var (watcher, told) = (GuideWatcher.Instance, new List<string>());
        void Hear(string what, Guide guide) => told.Add($"{what} {guide.Id}");
        var listener = new SceneObject("listener").Add<Image>();
        listener.Listen(watcher, nameof(watcher.OnStartGuide), (Guide guide) => Hear("start", guide));
        listener.Listen(watcher, nameof(watcher.OnStartRepeatGuide), (Guide guide) => Hear("repeat", guide));
        listener.Listen(watcher, nameof(watcher.OnEndRepeatGuide), (Guide guide) => Hear("end", guide));
        watcher.TryDoGuide(GuideEvent.GameCount, 0, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 1, onlyRepeat: true);
        watcher.TryDoGuide(GuideEvent.GameCount, 1);
        Assert.Equal(["repeat 1", "end 1", "start 2"], told);
    }
}
