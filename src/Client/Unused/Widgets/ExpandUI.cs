using System.Collections;
using Engine;

namespace Client;

/// <summary>Folds a part of a window and unfolds it when something is clicked.</summary>
public sealed class ExpandUI : Component
{
    /// <summary>Runs from folded to unfolded.</summary>
    public UGUITweener myExpandTween;
    public SceneObject myClickArea;

    /// <summary>How the part is when the window opens, and whether it gets there before the player's eyes, after some seconds.</summary>
    public bool myDefaultExpand, myPlayWhenStart;
    public float myPlayDelay;

    bool myExpand;

    protected override void WhenCreated()
    {
        myExpandTween.Enabled = false;
        if (myPlayWhenStart == myDefaultExpand) myExpandTween.ResetToStart();
        else myExpandTween.ResetToEnd();
    }

    protected override void WhenStarted() => Run(Begin());

    IEnumerator Begin()
    {
        if (myPlayWhenStart)
        {
            if (myPlayDelay > 0) yield return Wait.Seconds(myPlayDelay);
            myExpandTween.Play(myDefaultExpand);
        }
        myExpand = myDefaultExpand;
        UGUIEventListener.Get(myClickArea).onClick += ClickAreaClickHandler;
    }

    void ClickAreaClickHandler(SceneObject go)
    {
        myExpand = !myExpand;
        myExpandTween.Play(myExpand);
    }
}
