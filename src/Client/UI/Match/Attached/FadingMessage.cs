using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A message that fades in, stays for a while and fades out.</summary>
public abstract class FadingMessage : Component
{
    public Text myText;
    public SceneObject myBG;

    /// <summary>The background is <see cref="myBGOffset"/> larger than the text, but at least <see cref="myMinSize"/>.</summary>
    public Vector2 myBGOffset, myMinSize;

    /// <summary>Duration of a fade, in seconds.</summary>
    public float myFadeTime = 0.3f;

    /// <summary>Opacity during a fade.</summary>
    public Curve myAnimationCurve = Curve.Line(0, 0, 1, 1);
    public Group myCanvasGroup;

    /// <summary>Seconds until the message disappears automatically.</summary>
    public float myDelayDestroyTime { get; set; }

    Routine? fadeRoutine, timerRoutine;

    protected override void WhenEnabled() => fadeRoutine = Run(Fade(0, 1));

    protected void Show(string message)
    {
        // The previous message may have a timer, or may already be fading out.
        timerRoutine?.Stop();
        fadeRoutine?.Stop();
        fadeRoutine = Run(Fade(myCanvasGroup.Opacity, 1));
        RichTextGenerator.Show(myText, message);
        myBG.Area!.Resize(Vector2.Max(myText.Measure(float.PositiveInfinity) + myBGOffset, myMinSize));
    }

    protected void StartTimer(float seconds, Action action)
    {
        timerRoutine?.Stop();
        timerRoutine = this.After(seconds, action);
    }

    /// <summary>Fades the message out, then destroys it.</summary>
    public virtual void DestroyUI()
    {
        fadeRoutine?.Stop();
        timerRoutine?.Stop();
        fadeRoutine = Run(Fade(1, -1));
    }

    IEnumerator Fade(float from, int direction)
    {
        for (var progress = from; progress is >= 0 and <= 1; progress += direction * Time.Delta / myFadeTime)
        {
            myCanvasGroup.Opacity = myAnimationCurve.Evaluate(progress);
            yield return null;
        }
        if (direction < 0) Obj.Destroy();
        else myCanvasGroup.Opacity = 1;
    }
}
