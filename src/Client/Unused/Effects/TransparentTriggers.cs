using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Gradually makes an object more or less transparent. A fade that is reversed halfway continues from its current state.</summary>
public abstract class FadeMaterialTrigger : MaterialTrigger
{
    static readonly Colour plain = new(0.5f, 0.5f, 0.5f, 0.5f);

    Routine? fade;

    /// <summary>The fraction of the last fade that was still to come.</summary>
    float remaining;

    protected void Cover() => ApplyEffect(AllRenderers.Where(HasNoParticles), TransparentObject.Create);

    protected void Fade(float from, float to, float seconds, Action? then = null)
    {
        fade?.Stop();
        fade = Run(Steps(from, to, seconds, then));
    }

    IEnumerator Steps(float from, float to, float seconds, Action? then)
    {
        DebugUtils.AssertPositive(seconds, "");
        for (remaining = 1 - remaining; remaining > 0;)
        {
            remaining = MathF.Max(0, remaining - Time.Delta / seconds);
            var colour = plain.WithAlpha(plain.A * float.Lerp(to, from, remaining));
            foreach (var effect in mySEList) ((TransparentObject)effect).SetColor(colour);
            yield return null;
        }
        then?.Invoke();
    }
}

/// <summary>Makes an object transparent while the effect lasts, and solid again while it fades out.</summary>
public sealed class TransparentTrigger : FadeMaterialTrigger
{
    public float fromAlpha = 1, toAlpha;

    /// <summary>Seconds to become more transparent, and to become more solid.</summary>
    public float myFadeOutTime = 0.3f, myFadeInTime = 0.3f;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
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

/// <summary>Makes an object transparent and solid again on request, and then ends.</summary>
public sealed class FadeInOutTrigger : FadeMaterialTrigger
{
    bool myCanSee = true;

    public float minAlpha;

    /// <summary>In seconds.</summary>
    public float FadeTime;

    protected override void WhenStarted()
    {
        if (EnsureSource(endWithSource: false)) Cover();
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
