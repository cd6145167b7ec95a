using System.Collections;
using Engine;

namespace Client;

/// <summary>Step that shows a <see cref="BottomDialog"/>, once no window covers what the dialog is about.</summary>
public sealed class UIGuideDialogBehaviour : UIGuideBehaviour
{
    [Dialog] public int myDialogId;

    protected override void DoImpl() => Run(Say());

    IEnumerator Say()
    {
        yield return Wait.Until(static () => !WindowManager.Instance.HasCoveringWindow());
        var dialog = BottomDialogManager.Instance.Popup(myDialogId);
        if (dialog == null) Close();
        else this.Listen(dialog, nameof(dialog.OnCloseEvent), Close);
    }
}

/// <summary>Step that opens a window as soon as no other is open, so that the player doesn't miss it.</summary>
public sealed class UIGuideWindowBehaviour : UIGuideBehaviour
{
    [Window] public string myWindowName = "";

    protected override void DoImpl()
    {
        var window = WindowManager.Instance.PopupQueue(myWindowName, OrderedPopupPriority.Low)?.Get<PopupWindow>();
        if (window == null) Close();
        else this.Listen(window, nameof(window.OnCloseEvent), Close);
    }

    public override void Close()
    {
        base.Close();
        WindowManager.Instance.Close(myWindowName);
    }
}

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
