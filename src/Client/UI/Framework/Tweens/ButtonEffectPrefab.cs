/*
 * On creation, replaces the button's own effect and its two tweens with copies from the template.
 */
using Engine;

namespace Client;

/// <summary>Reference to a shared template, whose <see cref="ButtonEffect"/> is copied to the button.</summary>
public sealed class ButtonEffectPrefab : Component
{
    public SceneObject myPrefab;
    public ButtonEffect? myEffect;
    public ButtonSound? mySound;

    protected override void WhenCreated()
    {
        myEffect.DestroyWith([myEffect?.myDownTweener, myEffect?.myUpTweener]);
        if (myPrefab.Get<ButtonEffect>() is { } shared)
        {
            // A scale tween changes the object it sits on, so the copies must be on this button to
            // squeeze it.
            var (down, up) = (shared.myDownTweener.CopyOnto(Obj), shared.myUpTweener.CopyOnto(Obj));
            myEffect = Obj.Add<ButtonEffect>();
            (myEffect.myDownTweener, myEffect.myUpTweener) = (down, up);
        }
        mySound = mySound.CopyFrom(myPrefab, Obj);
    }
}
