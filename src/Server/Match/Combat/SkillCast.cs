using System.Numerics;
using Common;

namespace Server;

/// <summary>One use of a skill. Its entity stays in the match until the last that it does is over.</summary>
sealed class SkillCast
{
    readonly Dictionary<GameEntity, int> hits;
    int holds;
    bool isPaid;

    public SkillCast(Match match, SkillEntity skill, GameEntity? source, Dictionary<PropType, int> props, SkillCast? parent = null)
    {
        (Match, Skill, Source, Props) = (match, skill, source, props);
        (hits, Weapon) = (parent?.hits ?? [], parent?.Weapon);
    }

    public Match Match { get; }
    public SkillEntity Skill { get; }
    public SkillInfo Info => Skill.SkillInfo;

    /// <summary>Who carries it out; none for a bang or a dart that goes on by itself.</summary>
    public CharacterEntity? Caster => Action == null ? null : (CharacterEntity)Source!;

    /// <summary>For whom it counts.</summary>
    public GameEntity? Source { get; }

    /// <summary>What he does it with; none for his own skills.</summary>
    public WeaponEntity? Weapon { get; init; }

    /// <summary>His properties when it began, with the kits of the weapon.</summary>
    public Dictionary<PropType, int> Props { get; }

    /// <summary>What he does meanwhile; none when nobody carries it out.</summary>
    public ActionEntity? Action { get; set; }

    /// <summary>When that has ended.</summary>
    public long? ActionEnd { get; set; }

    /// <summary>The part of the weapon that it has sent out.</summary>
    public FlyingWeaponPart? Part { get; set; }

    /// <summary>Nothing of it happens any more.</summary>
    public bool IsDestroyed { get; set; }

    /// <summary>Nothing of it goes on any more.</summary>
    public event Action? Ended;

    public int Faction => (Source as CharacterEntity)?.Faction ?? -1;

    /// <summary>Where it starts from: the place at which the caster sees himself.</summary>
    public Vector3 Origin => Caster is { } caster ? Match.Movement.PredictedPos(caster) : Skill.Pos;

    /// <summary>Where it was aimed.</summary>
    public Vector3 Dir => Base.Space.ToDirection(Skill.Rot);

    /// <summary>A place as its files tell it: x to the right, z ahead.</summary>
    public Vector3 Place(Vector3 seen) => Origin + Base.Space.Rotate(Skill.Rot, seen);

    /// <summary>Whether the shape of a step, laid where the skill starts from, touches something.</summary>
    /// <param name="radius">How wide that is.</param>
    public bool Touches(HitInfoPhy step, Vector3 place, float radius) =>
        CollisionMath.Overlaps(step.PhyInfo, Origin, Skill.Rot, Skill.Scale, place, radius);

    /// <summary>Whether a step is still done that is due now. What was due by the moment of a break is.</summary>
    public bool ShouldRun(SkillTriggerInfo step)
    {
        if (IsDestroyed) return false;
        return step.StartAfterActionEnd || ActionEnd == null || ActionEnd >= Match.Scheduler.Now;
    }

    /// <summary>The first that a weapon does costs it what a use costs. Holding it up costs nothing.</summary>
    public void PayCost()
    {
        if (isPaid || Weapon == null || Action is not SkillActionEntity || Info.IsSkillDown) return;
        isPaid = true;
        Match.Holding.UseOf(Weapon).PayCost(this);
    }

    public int HitsOf(GameEntity target) => hits.GetValueOrDefault(target);
    public void Count(GameEntity target) => hits[target] = HitsOf(target) + 1;

    /// <summary>Keeps the entity in the match until as many releases have come.</summary>
    public void Retain() => holds++;

    /// <summary>The message that tells of the end may still be on its way: the entity goes after it.</summary>
    public void Release()
    {
        holds--;
        if (holds > 0) return;
        Ended?.Invoke();
        Match.Scheduler.Post(() => Match.Remove(Skill));
    }
}
