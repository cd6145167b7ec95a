/*
 * On creation, swaps the element's own effect list for copies of the template's tweens, then
 * forwards playback calls to that list.
 */
using Engine;

namespace Client;

/// <summary>Reference to a shared template, whose <see cref="UIEffectList"/> is copied to the element.</summary>
public sealed class UIEffectListPrefab : Component
{
    public SceneObject myPrefab;
    public UIEffectList? myEffect;

    public float myTime => myEffect?.myTime ?? 0;

    protected override void WhenCreated()
    {
        myEffect.DestroyWith(myEffect?.myTweenerList ?? []);
        // The template must have a UIEffectList, or the next lines fail.
        var shared = myPrefab.Get<UIEffectList>()!;
        myEffect = Obj.Add<UIEffectList>();
        myEffect.myTime = shared.myTime;
        // All copies land on this object, even if the template spreads its tweens over several.
        foreach (var tweener in shared.myTweenerList) myEffect.myTweenerList.Add(tweener.CopyOnto(Obj));
    }

    public void PlayForward() => myEffect?.PlayForward();
    public void PlayReverse() => myEffect?.PlayReverse();
    public void ResetToStart() => myEffect?.ResetToStart();
    public void ResetToEnd() => myEffect?.ResetToEnd();
    public void Stop() => myEffect?.Stop();
}
