using Client;
using Engine;

namespace ClientTests.Lobby;

/// <summary>Guides that point out what is new to a player.</summary>
public class GuideTests : InterfaceTest
{
    sealed class Step : UIGuideBehaviour
    {
        public int Shown;

        protected override void DoImpl() => Shown++;
    }

    sealed class ManualCondition : UIGuideCondition
    {
        public bool IsMet;

        protected override bool CheckImpl => IsMet;
    }

    sealed class ManualEvent : UIGuideEvent
    {
        protected override void StartImpl() { }
        public void Raise() => FireNextFrame();
    }

    static void Run(double seconds)
    {
        for (; seconds > 0; seconds -= 0.02) Loop.Step(0.02);
    }

    [Fact]
    public void Steps_follow_each_other_and_closing_the_sequence_skips_the_rest()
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
    public void A_sequence_whose_condition_is_not_met_can_run_later()
    {
        var obj = new SceneObject("guide");
        var step = obj.Add<Step>();
        var sequence = obj.Add<UIGuideSequenceBehaviour>();
        sequence.myBehaviourList = [step];
        var condition = obj.Add<ManualCondition>();
        sequence.myCondition = condition;
        sequence.Do();
        Assert.Equal(0, step.Shown);
        condition.IsMet = true;
        sequence.Do();
        Assert.Equal(1, step.Shown);
    }

    [Fact]
    public void An_event_runs_its_step_only_as_often_as_allowed()
    {
        var obj = new SceneObject("guide");
        var manualEvent = obj.Add<ManualEvent>();
        var step = new SceneObject("step") { Active = false }.Add<Step>();
        step.myEvent = manualEvent;
        step.myRunTimes = 2;
        step.Obj.Active = true;
        Run(0.1);
        for (var i = 0; i < 3; i++)
        {
            manualEvent.Raise();
            Run(0.1);
            step.Close();
        }
        Assert.Equal(2, step.Shown);
    }
}
