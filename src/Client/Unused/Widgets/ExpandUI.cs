using System.Collections;
using Engine;

namespace Client;

/// <summary>Collapses and expands a part of a window when an area is clicked.</summary>
public sealed class ExpandUI : Component
{
    /// <summary>Must run from collapsed to expanded.</summary>
    public UGUITweener myExpandTween;
    public SceneObject myClickArea;

    /// <summary>
    /// Whether the part starts expanded. With <see cref="myPlayWhenStart"/>, an animation leads to this state after
    /// <see cref="myPlayDelay"/> seconds.
    /// </summary>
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
