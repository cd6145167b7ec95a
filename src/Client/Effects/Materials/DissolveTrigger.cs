using System.Collections;
using Base;
using Common;
using Engine;

namespace Client;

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
