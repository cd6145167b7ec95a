/*
 * Replaces the object's own effect with a copy of the template's when it is created, so that each
 * object animates independently.
 */
using Engine;

namespace Client;

/// <summary>Copies the <see cref="UIEnableEffect"/> of a shared template, with its sounds.</summary>
public sealed class UIEnableEffectPrefab : Component
{
    public SceneObject myPrefab;
    public UIEnableEffect? myEffect;
    public EnableSound? myEnableSound;
    public DisableSound? myDisableSound;

    protected override void WhenCreated()
    {
        myEffect.DestroyWith(myEffect?.myTweenerList ?? []);
        var shared = myPrefab.Get<UIEnableEffect>()!;
        myEffect = Obj.Add<UIEnableEffect>();
        // The tweeners are copied because the template's own would animate the template. The list
        // is filled before the reset below.
        foreach (var tweener in shared.myTweenerList) myEffect.myTweenerList.Add(tweener.CopyOnto(Obj));
        myEffect.ResetToStart();
        myEnableSound = myEnableSound.CopyFrom(myPrefab, Obj);
        myDisableSound = myDisableSound.CopyFrom(myPrefab, Obj);
        myEnableSound?.Play();
    }

    public void Stop() => myEffect?.Stop();
}
