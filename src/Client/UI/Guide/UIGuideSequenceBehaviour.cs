namespace Client;

/// <summary>Step that consists of several steps, which run one after the other.</summary>
public sealed class UIGuideSequenceBehaviour : UIGuideBehaviour
{
    int myIndex;

    public List<UIGuideBehaviour> myBehaviourList = [];

    protected override void DoImpl()
    {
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
        DoImpl();
    }

    /// <summary>Closes the current step and cancels the remaining ones, which are then not shown.</summary>
    public override void Close()
    {
        base.Close();
        if (myIndex >= myBehaviourList.Count) return;
        var remainingSteps = myBehaviourList[myIndex..];
        // Otherwise the next step would start.
        remainingSteps[0].OnClose -= StepClosed;
        remainingSteps[0].Close();
        foreach (var step in remainingSteps.Skip(1)) step.Cancel();
    }
}
