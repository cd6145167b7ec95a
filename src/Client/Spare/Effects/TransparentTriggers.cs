using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Makes something clearer or more solid, step by step. A fade that turns round midway goes on from where it is.</summary>
public abstract class ClearTrigger : MaterialTrigger
{
    static readonly Colour plain = new(0.5f, 0.5f, 0.5f, 0.5f);

    Routine? fade;

    /// <summary>The share of the last fade that was still to come.</summary>
    float left;

    protected void Cover() => Cover(AllRenderers.Where(HasNoParticles), TransparentObject.Create);

    protected void Fade(float from, float to, float seconds, Action? then = null)
    {
        fade?.Stop();
        fade = Run(Steps(from, to, seconds, then));
    }

    IEnumerator Steps(float from, float to, float seconds, Action? then)
    {
        DebugUtils.AssertPositive(seconds, "");
        for (left = 1 - left; left > 0;)
        {
            left = MathF.Max(0, left - Time.Delta / seconds);
            var colour = plain.WithAlpha(plain.A * float.Lerp(to, from, left));
            foreach (var effect in mySEList) ((TransparentObject)effect).SetColor(colour);
            yield return null;
        }
        then?.Invoke();
    }
}

/// <summary>Makes something clear while the effect lasts, and solid again while it fades.</summary>
public sealed class TransparentTrigger : ClearTrigger
{
    public float fromAlpha = 1, toAlpha;

    /// <summary>Seconds for getting clearer, and for getting more solid.</summary>
    public float myFadeOutTime = 0.3f, myFadeInTime = 0.3f;

    protected override void WhenStarted()
    {
        if (!HasSource()) return;
        Cover();
        Fade();
    }

    public void OnTriggerFadeout(float seconds)
    {
        (fromAlpha, toAlpha) = (toAlpha, fromAlpha);
        Fade();
    }

    void Fade() => Fade(fromAlpha, toAlpha, toAlpha > fromAlpha ? myFadeInTime : myFadeOutTime);
}

/// <summary>Makes something clear and solid again when it is told to, and then ends.</summary>
public sealed class FadeInOutTrigger : ClearTrigger
{
    bool myCanSee = true;

    public float minAlpha;

    /// <summary>Seconds.</summary>
    public float FadeTime;

    protected override void WhenStarted()
    {
        if (HasSource(endsWithIt: false)) Cover();
    }

    public void FadeOut()
    {
        if (!myCanSee) return;
        myCanSee = false;
        Fade(1, minAlpha, FadeTime);
    }

    public void FadeIn()
    {
        if (myCanSee) return;
        myCanSee = true;
        Fade(minAlpha, 1, FadeTime, EndAndDestroy);
    }
}
