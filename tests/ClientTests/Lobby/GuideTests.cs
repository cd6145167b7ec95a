using Client;
using ClientTests.Framework;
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
        public void Come() => FireNextFrame();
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
        step.myEvent = moment;
        step.myRunTimes = 2;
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
