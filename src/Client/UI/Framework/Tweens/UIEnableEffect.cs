using Engine;

namespace Client;

/// <summary>Tweens that are played from the start whenever the element is shown. The first time, they start a moment later.</summary>
public sealed class UIEnableEffect : Component
{
    public List<UGUITweener> myTweenerList = [];

    bool myAwaked;

    public void Play() => myTweenerList.ForEach(static tweener => tweener.Play(true));
    public void ResetToStart() => myTweenerList.ForEach(static tweener => tweener.ResetToStart());
    public void Stop() => myTweenerList.ForEach(static tweener => tweener.Enabled = false);

    protected override void WhenEnabled()
    {
        ResetToStart();
        if (myAwaked) Play();
        myAwaked = true;
    }

    protected override void WhenStarted() => this.After(0.1f, Play);
}
