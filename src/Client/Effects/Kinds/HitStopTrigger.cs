using System.Collections;
using System.Numerics;
using Engine;

namespace Client;

/// <summary>
/// Freezes the poses of both toys for a moment to give a hit its weight: the attacker immediately, while its weapon is at the point of
/// impact, and the target once it is squashed. Movement, time and input continue.
/// </summary>
public sealed class HitStopTrigger : BaseTrigger
{
    /// <summary>Seconds until the target is squashed.</summary>
    public float myDelay = 1.5f / 30;

    /// <summary>Duration of the freeze, in seconds.</summary>
    public float myTime = 0.055f;

    /// <summary>Attackers that are farther away don't freeze.</summary>
    public float myReach = 2.5f;

    protected override void WhenStarted()
    {
        if (mySourceCharacter is not { } target || !target.IsAlive()) return;
        Run(FreezePose(target, myDelay));
        if (myTargetCharacter is not { } attacker || !attacker.IsAlive()) return;
        if (Vector3.Distance(attacker.Obj.Position, target.Obj.Position) < myReach) Run(FreezePose(attacker, 0));
    }

    IEnumerator FreezePose(MyCharacter toy, float delay)
    {
        if (delay > 0) yield return Wait.Seconds(delay);
        SetAnimatorEnabled(toy, false);
        yield return Wait.Seconds(myTime);
        SetAnimatorEnabled(toy, true);
    }

    protected override void WhenDisabled()
    {
        SetAnimatorEnabled(mySourceCharacter, true);
        SetAnimatorEnabled(myTargetCharacter, true);
    }

    static void SetAnimatorEnabled(MyCharacter? toy, bool isEnabled)
    {
        if (toy.IsAlive()) toy.myAnimationController.myAnimator.Enabled = isEnabled;
    }
}
