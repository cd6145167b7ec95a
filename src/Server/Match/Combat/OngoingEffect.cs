using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// A skill effect that lasts for several match steps, such as a projectile, a repeated hit or a flying part of a weapon.
/// <see cref="SkillSystem"/> updates it.
/// </summary>
abstract class OngoingEffect(SkillCast cast, int index)
{
    public SkillCast Cast => cast;
    public SkillTriggerInfo Info => cast.Info.TriggerList[index]!;

    protected int Index => index;
    protected Match Match => cast.Match;

    /// <summary>Advances the effect to the current time of the match.</summary>
    /// <returns>Whether it continues.</returns>
    public abstract bool Step();

    /// <summary>Called once, however the effect ends.</summary>
    public virtual void End() { }

    /// <summary>Position at which an attack can deflect it; null if none can.</summary>
    public virtual Vector3? DeflectablePos => null;

    /// <summary>
    /// Starts a replacement that flies in the direction of the deflecting skill and belongs to its source. The caller ends this effect.
    /// </summary>
    public virtual void Deflect(SkillCast deflector) { }
}

/// <summary>Runs a callback in every match step for the duration of a skill step.</summary>
sealed class RepeatedEffect(SkillCast cast, int index, Action callback) : OngoingEffect(cast, index)
{
    readonly long endTime = cast.Match.Scheduler.TimeAfter(cast.Info.TriggerList[index]!.Duration / cast.Skill.Speed);

    public override bool Step()
    {
        callback();
        return Match.Scheduler.Now < endTime;
    }
}
