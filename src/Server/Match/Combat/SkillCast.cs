using System.Numerics;
using Common;

namespace Server;

/// <summary>One use of a skill. Its entity stays in the match until everything that the skill does has ended.</summary>
sealed class SkillCast
{
    readonly Dictionary<GameEntity, int> hitCounts;
    int retainCount;
    bool isPaid;

    public SkillCast(Match match, SkillEntity skill, GameEntity? source, Dictionary<PropType, int> props, SkillCast? parent = null)
    {
        (Match, Skill, Source, Props) = (match, skill, source, props);
        (hitCounts, Weapon) = (parent?.hitCounts ?? [], parent?.Weapon);
    }

    public Match Match { get; }
    public SkillEntity Skill { get; }
    public SkillInfo Info => Skill.SkillInfo;

    /// <summary>The toy that performs the skill; null if none does, as for explosions and deflected darts.</summary>
    public CharacterEntity? Caster => Action == null ? null : (CharacterEntity)Source!;

    /// <summary>The entity that gets the credit for its hits.</summary>
    public GameEntity? Source { get; }

    /// <summary>The weapon that is used; null for the toy's own skills.</summary>
    public WeaponEntity? Weapon { get; init; }

    /// <summary>
    /// Properties of the source when the skill started. If a toy performs the skill, they include the kits of its weapon.
    /// </summary>
    public Dictionary<PropType, int> Props { get; }

    /// <summary>The caster's action while performing the skill; null if nobody performs it.</summary>
    public ActionEntity? Action { get; set; }

    /// <summary>When <see cref="Action"/> has ended; null before.</summary>
    public long? ActionEndTime { get; set; }

    /// <summary>The part that the weapon has launched, if any.</summary>
    public FlyingWeaponPart? LaunchedPart { get; set; }

    /// <summary>Whether the skill has been cancelled, with all its steps and effects.</summary>
    public bool IsDestroyed { get; set; }

    /// <summary>Raised when everything that the skill does has ended.</summary>
    public event Action? Ended;

    public int Faction => (Source as CharacterEntity)?.Faction ?? -1;

    /// <summary>Where the steps of the skill start. If a toy performs it, this is the position at which its player sees it now.</summary>
    public Vector3 Origin => Caster is { } caster ? Match.Movement.GetPredictedPos(caster) : Skill.Pos;

    public Vector3 Dir => Base.Space.ToDirection(Skill.Rot);

    /// <summary>Converts an offset from the configuration (x to the right, z ahead) to a position in the world.</summary>
    public Vector3 ToWorld(Vector3 offset) => Origin + Base.Space.Rotate(Skill.Rot, offset);

    /// <summary>Whether the shape of a step, placed at the origin of the skill, touches a circle.</summary>
    public bool Touches(HitInfoPhy step, Vector3 pos, float radius) =>
        CollisionMath.Overlaps(step.PhyInfo, Origin, Skill.Rot, Skill.Scale, pos, radius);

    /// <summary>
    /// Whether a step that is due now should run. If the caster's action ended earlier, only steps marked <c>StartAfterActionEnd</c> do.
    /// </summary>
    public bool ShouldRun(SkillTriggerInfo step)
    {
        if (IsDestroyed) return false;
        return step.StartAfterActionEnd || ActionEndTime == null || ActionEndTime >= Match.Scheduler.Now;
    }

    /// <summary>Deducts the cost of one use from the weapon. Called for each step, but pays once. Holding a weapon up is free.</summary>
    public void PayCost()
    {
        if (isPaid || Weapon == null || Action is not SkillActionEntity || Info.IsSkillDown) return;
        isPaid = true;
        Match.Holding.GetUse(Weapon).PayCost(this);
    }

    public int GetHitCount(GameEntity target) => hitCounts.GetValueOrDefault(target);
    public void CountHit(GameEntity target) => hitCounts[target] = GetHitCount(target) + 1;

    /// <summary>Keeps the entity in the match until <see cref="Release"/> has been called as often.</summary>
    public void Retain() => retainCount++;

    /// <summary>
    /// Undoes one call of <see cref="Retain"/>. The last one removes the entity, but only after the message about the end has been sent.
    /// </summary>
    public void Release()
    {
        retainCount--;
        if (retainCount > 0) return;
        Ended?.Invoke();
        Match.Scheduler.Post(() => Match.Remove(Skill));
    }
}
