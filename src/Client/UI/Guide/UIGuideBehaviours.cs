using System.Collections;
using Common;
using Engine;

namespace Client;

/// <summary>Base class for the steps of a guide. A step shows something, and closes when the player has done what it asks for.</summary>
public abstract class UIGuideBehaviour : Component
{
    int myRunCount;
    bool myRunning;

    /// <summary>Event that runs or cancels the step.</summary>
    public UIGuideEvent? myEvent;
    public UIGuideCondition? myCondition;

    /// <summary>How many times the event can run the step; 0 for no limit.</summary>
    public int myRunTimes;
    public float myDelay;

    public event Action<UIGuideBehaviour>? OnClose;

    protected override void WhenCreated()
    {
        if (myEvent == null) return;
        myEvent.OnFire += Do;
        myEvent.OnCancel += Cancel;
    }

    protected override void WhenDestroyed() => Close();

    public void Do()
    {
        if (myRunning) return;
        myRunning = true;
        myRunCount++;
        var isLastTime = myRunTimes > 0 && myRunCount >= myRunTimes;
        if (isLastTime && myEvent != null) myEvent.OnFire -= Do;
        if (myCondition?.Check == false) Close();
        else if (myDelay > 0) this.After(myDelay, DoImpl);
        else DoImpl();
    }

    /// <summary>Marks the step as run without showing anything.</summary>
    public void Cancel()
    {
        if (myRunning) return;
        myRunning = true;
        myRunCount++;
        Close();
    }

    protected abstract void DoImpl();

    public virtual void Close()
    {
        if (!myRunning) return;
        myRunning = false;
        OnClose?.Invoke(this);
    }
}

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

/// <summary>Step that highlights an element while no other window covers it.</summary>
public sealed class UIGuideHighlightBehaviour : UIGuideBehaviour
{
    SceneObject? myEffect;
    PopupWindow? myParentWnd;

    /// <summary>Tag of the element to highlight.</summary>
    [Tag] public string myTag = "";
    public SceneObject myEffectPrefab;
    public bool myCloseWhileClick, AttachToParentWindow, myCloseWithParentWindow = true, myHideWithParent = true;

    /// <summary>How long everything except the element is darkened, in seconds.</summary>
    public float myFocusTime;

    SceneObject? focusedElement;

    protected override void DoImpl()
    {
        if (Scenes.FindTag(myTag) is not { } target)
        {
            LogUtils.Info($"UIGuideHighlightBehaviour tag not found, tag: {myTag} obj: {Obj.Name}");
            Close();
            return;
        }
        myParentWnd = target.FindInParents<PopupWindow>();
        myEffect = UIUtils.Instantiate(myEffectPrefab, AttachToParentWindow ? myParentWnd?.Obj ?? target : target);
        (myEffect.Position, myEffect.Rotation) = (target.Position, target.Rotation);
        if (myCloseWithParentWindow && myParentWnd != null) this.Listen(myParentWnd, nameof(myParentWnd.OnCloseEvent), Close);
        if (myHideWithParent)
        {
            this.Listen(WindowManager.Instance, nameof(WindowManager.OnWindowChanged), UpdateVisible);
            UpdateVisible();
        }
        else Focus();
        if (myCloseWhileClick) CloseWithClickOn(target);
    }

    void CloseWithClickOn(SceneObject target)
    {
        if (target.Get<Button>() is { } button) this.Listen(button, nameof(button.Clicked), Close);
        else if (target.Get<UGUIEventListener>() is { } listener) this.Listen(listener, nameof(listener.onClick), Close);
        else if (target.Get<IButton>() is { } other) this.Listen(other, nameof(other.OnClick), Close);
    }

    void UpdateVisible()
    {
        var isOnTop = WindowManager.Instance.GetTopWindow() == myParentWnd;
        if (myEffect.IsAlive()) myEffect.Active = isOnTop;
        if (isOnTop) Focus();
        else Unfocus();
    }

    /// <summary>Darkens everything else, but only the first time that the player sees the highlight.</summary>
    void Focus()
    {
        if (myFocusTime <= 0 || focusedElement != null || myEffect?.Parent is not { } target) return;
        focusedElement = target;
        GlobalUIManager.Instance?.FocusUI(target);
        this.After(myFocusTime, Unfocus);
    }

    void Unfocus()
    {
        if (focusedElement.IsAlive()) GlobalUIManager.Instance?.UnfocusUI(focusedElement);
    }

    public override void Close()
    {
        this.StopListening();
        Unfocus();
        if (myEffect.IsAlive()) myEffect.Destroy();
        myEffect = null;
        base.Close();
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
