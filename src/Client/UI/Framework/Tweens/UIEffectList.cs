using Engine;

namespace Client;

/// <summary>Tweens that are played together.</summary>
public sealed class UIEffectList : Component
{
    public List<UGUITweener> myTweenerList = [];

    /// <summary>Seconds that the effect lasts, for those who wait for its end.</summary>
    public float myTime;

    public void PlayForward() => myTweenerList.ForEach(static tweener => tweener.Play(true));
    public void PlayReverse() => myTweenerList.ForEach(static tweener => tweener.Play(false));
    public void ResetToStart() => myTweenerList.ForEach(static tweener => tweener.ResetToStart());
    public void ResetToEnd() => myTweenerList.ForEach(static tweener => tweener.ResetToEnd());

    /// <summary>Leaves the elements as they are.</summary>
    public void Stop() => myTweenerList.ForEach(static tweener => tweener.Enabled = false);

    public void SetStartToCurrentValue() => myTweenerList.ForEach(static tweener => tweener.SetStartToCurrentValue());
    public void SetEndToCurrentValue() => myTweenerList.ForEach(static tweener => tweener.SetEndToCurrentValue());
}
