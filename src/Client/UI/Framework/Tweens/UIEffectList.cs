using Engine;

namespace Client;

/// <summary>List of tweens that are played together.</summary>
public sealed class UIEffectList : Component
{
    public List<UGUITweener> myTweenerList = [];

    /// <summary>Duration of the effect in seconds, for code that waits for its end.</summary>
    public float myTime;

    public void PlayForward() => myTweenerList.ForEach(static tweener => tweener.Play(true));
    public void PlayReverse() => myTweenerList.ForEach(static tweener => tweener.Play(false));
    public void ResetToStart() => myTweenerList.ForEach(static tweener => tweener.ResetToStart());
    public void ResetToEnd() => myTweenerList.ForEach(static tweener => tweener.ResetToEnd());

    /// <summary>Stops the tweens. The elements keep their current state.</summary>
    public void Stop() => myTweenerList.ForEach(static tweener => tweener.Enabled = false);

    public void SetStartToCurrentValue() => myTweenerList.ForEach(static tweener => tweener.SetStartToCurrentValue());
    public void SetEndToCurrentValue() => myTweenerList.ForEach(static tweener => tweener.SetEndToCurrentValue());
}
