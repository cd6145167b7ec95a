using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Makes a hidden object shimmer, for those players who may see it.</summary>
public sealed class HideEffectTrigger : MaterialTrigger
{
    /// <summary>Seconds since the shimmer started.</summary>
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

/// <summary>Shows an object as a ghost, with edges in the colour of its faction.</summary>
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

/// <summary>Gradually dissolves an object or covers it with a material, or does the reverse.</summary>
public sealed class DissolveTrigger : MaterialTrigger
{
    /// <summary>True dissolves the object; false restores it, and then the effect ends automatically.</summary>
    public bool isForward = true;
    public float myStartAmmount;
    public Colour myFireColor = Colour.Black;

    /// <summary>In seconds.</summary>
    public float myFadeTime = 0.3f;

    /// <summary>Index of the material in <see cref="ShaderEffectHelper"/>.</summary>
    public int myMaterialIndex;

    /// <summary>Curve for the progress from 0 to 1; without one it is linear.</summary>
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
        for (var remaining = 1f; remaining > 0;)
        {
            remaining = MathF.Max(0, remaining - Time.Delta / myFadeTime);
            var amount = isForward ? 1 - remaining : remaining;
            if (myAnimationCurve is { Keys.Count: > 0 }) amount = myAnimationCurve.Evaluate(amount);
            foreach (var effect in mySEList) ((DissolveObject)effect).SetParams(amount, myStartAmmount, myFireColor);
            yield return null;
        }
        if (!isForward) EndAndDestroy();
    }
}
