using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Lets something shimmer that is hidden, as only those see who know of it.</summary>
public sealed class HideEffectTrigger : MaterialTrigger
{
    /// <summary>The seconds that the shimmer has run.</summary>
    public float myTime;

    protected override void WhenStarted()
    {
        if (EnsureSource()) ApplyEffect(BodyRenderers?.Where(HasNoParticles) ?? [], HideObject.Create);
    }

    protected override void EachFrame()
    {
        myTime += Time.Delta;
        foreach (var effect in mySEList) ((HideObject)effect).SetParams(myTime);
    }
}

/// <summary>Makes a ghost of somebody, with edges in the colour of his side.</summary>
public sealed class GhostTrigger : MaterialTrigger
{
    public bool myIsEnermy;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        ApplyEffect(AllRenderers.Where(HasNoParticles), FadeObject.Create);
        foreach (var effect in mySEList) ((FadeObject)effect).SetColor(myIsEnermy ? FadeObject.EnermyColor : FadeObject.FriendColor);
    }
}

/// <summary>Lets something spread over a thing until it is gone or covered, or the other way round.</summary>
public sealed class DissolveTrigger : MaterialTrigger
{
    /// <summary>Away; else it comes back, and the effect ends by itself.</summary>
    public bool isForward = true;
    public float myStartAmmount;
    public Colour myFireColor = Colour.Black;

    /// <summary>Seconds.</summary>
    public float myFadeTime = 0.3f;

    /// <summary>Which material of <see cref="ShaderEffectHelper"/> spreads.</summary>
    public int myMaterialIndex;

    /// <summary>How far it is after a share of the time; evenly, if there is none.</summary>
    public Curve? myAnimationCurve;

    protected override void WhenStarted()
    {
        if (!EnsureSource()) return;
        ApplyEffect(AllRenderers.Where(HasNoParticles),
            renderer => DissolveObject.Create(renderer, isForward ? 0 : 1, myStartAmmount, myFireColor, myMaterialIndex));
        Run(Spread());
    }

    IEnumerator Spread()
    {
        DebugUtils.AssertPositive(myFadeTime, "");
        for (var left = 1f; left > 0;)
        {
            left = MathF.Max(0, left - Time.Delta / myFadeTime);
            var amount = isForward ? 1 - left : left;
            if (myAnimationCurve is { Keys.Count: > 0 }) amount = myAnimationCurve.Evaluate(amount);
            foreach (var effect in mySEList) ((DissolveObject)effect).SetParams(amount, myStartAmmount, myFireColor);
            yield return null;
        }
        if (!isForward) EndAndDestroy();
    }
}
