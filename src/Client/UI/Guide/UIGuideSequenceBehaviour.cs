namespace Client;

/// <summary>Step that consists of several steps, which run one after the other.</summary>
public sealed class UIGuideSequenceBehaviour : UIGuideBehaviour
{
    int myIndex;
    bool isClosed;

    public List<UIGuideBehaviour> myBehaviourList = [];

    protected override void DoImpl() => DoStep();

    void DoStep()
    {
        if (isClosed) return;
        if (myIndex >= myBehaviourList.Count)
        {
            Close();
            return;
        }
        myBehaviourList[myIndex].OnClose += StepClosed;
        myBehaviourList[myIndex].Do();
    }

    void StepClosed(UIGuideBehaviour step)
    {
        step.OnClose -= StepClosed;
        myIndex++;
        DoStep();
    }

    /// <summary>Closes the current step and cancels the remaining ones, which are then never shown.</summary>
    public override void Close()
    {
        if (isClosed) return;
        isClosed = true;
        base.Close();
        if (myIndex >= myBehaviourList.Count) return;
        var remainingSteps = myBehaviourList[myIndex..];
        remainingSteps[0].Close();
        foreach (var step in remainingSteps.Skip(1)) step.Cancel();
    }
}
