using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Gradually makes an object more or less transparent. A fade that is reversed halfway continues from its current state.</summary>
public abstract class FadeMaterialTrigger : MaterialTrigger
{
    static readonly Colour plainColour = new(0.5f, 0.5f, 0.5f, 0.5f);

    Routine? fadeRoutine;

    /// <summary>The remaining fraction of the current fade.</summary>
    float remainingFraction;

    protected void Cover() => ApplyEffect(AllRenderers.Where(HasNoParticles), TransparentObject.Create);

    protected void Fade(float from, float to, float seconds, Action? then = null)
    {
        fadeRoutine?.Stop();
        fadeRoutine = Run(AnimateFade(from, to, seconds, then));
    }

    IEnumerator AnimateFade(float from, float to, float seconds, Action? then)
    {
        DebugUtils.AssertPositive(seconds, "");
        for (remainingFraction = 1 - remainingFraction; remainingFraction > 0;)
        {
            remainingFraction = MathF.Max(0, remainingFraction - Time.Delta / seconds);
            var colour = plainColour.WithAlpha(plainColour.A * float.Lerp(to, from, remainingFraction));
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

    /// <summary>In seconds.</summary>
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
