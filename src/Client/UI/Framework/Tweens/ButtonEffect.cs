/*
 * Each press or release hands over from one scale tween to the other, starting at whatever scale
 * the button has at that moment.
 */
using System.Numerics;
using Engine;

namespace Client;

/// <summary>Effect that squeezes a button while it is pressed and then lets it spring back.</summary>
public sealed class ButtonEffect : Component, IPointerDown, IPointerUp
{
    public UGUITweenScale myDownTweener, myUpTweener;

    Vector3 mySourceScale = Vector3.One;
    Button? myButton;

    protected override void WhenCreated() => myButton = Obj.Get<Button>();
    protected override void WhenEnabled() => mySourceScale = Obj.LocalScale;

    protected override void WhenDisabled()
    {
        myDownTweener.Enabled = myUpTweener.Enabled = false;
        // Otherwise a button hidden while pressed would stay squeezed, and WhenEnabled would take
        // that as its normal scale.
        Obj.LocalScale = mySourceScale;
    }

    public void PointerPressed(PointerEvent pointer) => Play(myDownTweener, myUpTweener);
    public void PointerReleased(PointerEvent pointer) => Play(myUpTweener, myDownTweener);

    void Play(UGUITweenScale tweener, UGUITweenScale other)
    {
        // Without a Button on the object, the effect always plays.
        if (myButton is { Enabled: false } or { IsUsable: false }) return;
        other.Enabled = false;
        tweener.Enabled = true;
        // Must precede the reset, which applies the start value at once.
        tweener.from = Obj.LocalScale;
        tweener.ResetToBeginning();
        tweener.PlayForward();
    }
}
