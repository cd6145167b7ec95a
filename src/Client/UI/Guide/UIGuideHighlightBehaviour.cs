using Common;
using Engine;

namespace Client;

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
            Loop.Log.Warning($"UIGuideHighlightBehaviour tag not found, tag: {myTag} obj: {Obj.Name}");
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
