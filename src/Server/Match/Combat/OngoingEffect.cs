using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// Something of a skill that goes on for longer: a flight, a blow that lasts, a weapon's part. <see cref="SkillSystem"/> moves it.
/// </summary>
abstract class OngoingEffect(SkillCast cast, int index)
{
    public SkillCast Cast => cast;
    public SkillTriggerInfo Info => cast.Info.TriggerList[index]!;

    protected int Index => index;
    protected Match Match => cast.Match;

    /// <summary>Moves it on to the present time of the match.</summary>
    /// <returns>Whether it goes on.</returns>
    public abstract bool Step();

    /// <summary>Called once, whatever has ended it.</summary>
    public virtual void End() { }

    /// <summary>Where it flies, if a blow can turn it round.</summary>
    public virtual Vector3? DeflectablePos => null;

    /// <summary>Begins the flight that goes on in its place, where a blow leads and for whoever has struck it. This one ends.</summary>
    public virtual void Deflect(SkillCast by) { }
}

/// <summary>Does something in each step for some seconds.</summary>
sealed class RepeatedEffect(SkillCast cast, int index, Action work) : OngoingEffect(cast, index)
{
    readonly long end = cast.Match.Scheduler.TimeAfter(cast.Info.TriggerList[index]!.Duration / cast.Skill.Speed);

    public override bool Step()
    {
        work();
        return Match.Scheduler.Now < end;
    }
}
