using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>A projectile. Hits are tested along the whole distance covered in a match step, so that fast ones don't skip targets.</summary>
class Projectile : OngoingEffect
{
    readonly HitInfoTrack step;
    readonly float radius;

    /// <summary>Targets that it currently overlaps. They can be hit again only after it has left them.</summary>
    readonly HashSet<GameEntity> overlapping = [];
    float speed, remainingDistance;
    long lastStepTime;
    int hitCount;

    public Projectile(SkillCast cast, int index) : base(cast, index)
    {
        step = (HitInfoTrack)Info;
        var skill = cast.Skill;
        Pos = StartPos = cast.ToWorld(step.StartPos);
        var end = step.TargetUseSkillTargetPos ? skill.TargetPos with { Y = Pos.Y } : cast.ToWorld(step.TargetPos);
        var (rangeScale, speedScale, sizeScale) = CombatStats.GetProjectileScales(cast.Info.SkillType, cast.Props);
        // A projectile that is aimed at a position ends there, whatever its range bonus.
        if (step.TargetUseSkillTargetPos) rangeScale = 1;
        (Dir, Length) = (Space.NormalizeOrZero(end - Pos), Vector3.Distance(Pos, end) * rangeScale);
        speed = step.Speed * speedScale;
        radius = ((step.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * sizeScale * skill.Scale;
        (remainingDistance, lastStepTime) = (Length, Match.Scheduler.Now);
        // Weapons at the caster's feet count as already touched, because the projectile starts above them.
        foreach (var weapon in Match.Damage.FindTargets(cast, step).OfType<WeaponEntity>().Where(HoldingSystem.IsAvailable))
            if (CollisionMath.Sweep(cast.Origin, StartPos, weapon.Pos, radius + DamageSystem.GetHitRadius(weapon)) != null)
                overlapping.Add(weapon);
    }

    public Vector3 StartPos { get; }
    public Vector3 Pos { get; private set; }
    public Vector3 Dir { get; }
    public float Length { get; }
    public float Speed => speed;

    public bool HasHit => hitCount > 0;

    public override Vector3? DeflectablePos => step.CanBeAttackback ? Pos : null;

    protected bool IsDeflected { get; private set; }

    /// <summary>Returns the origin of a cast that would start at the current position.</summary>
    protected Vector3 CastOrigin(Quaternion rot) => Pos - Space.Rotate(rot, step.StartPos);

    public override bool Step()
    {
        var seconds = Match.Scheduler.SecondsSince(lastStepTime);
        lastStepTime = Match.Scheduler.Now;
        var (to, hasEnded) = Advance(seconds);
        var (dir, distance) = (Space.NormalizeOrZero(to - Pos), Vector3.Distance(Pos, to));
        // Walls end the flight.
        if (step.Raycast && distance > 0 && Match.Movement.Ground.Raycast(Pos, dir, distance, Match.Game.NavMask) is { } wallDistance)
            (to, hasEnded) = (Pos + dir * wallDistance, true);
        var ahead = dir == Vector3.Zero ? Dir : dir;
        var hitDir = step.HitDirType == HitDirType.Pos ? ahead : Cast.Dir;
        var found = from target in Match.Damage.FindTargets(Cast, step).ToList()
                    let fraction = CollisionMath.Sweep(Pos, to, target.Pos, radius + DamageSystem.GetHitRadius(target))
                    where fraction != null && !FliesOver(target)
                    orderby fraction
                    select (target, fraction.Value);
        var touched = found.ToList();
        overlapping.RemoveWhere(target => !touched.Exists(hit => hit.target == target));
        foreach (var (target, fraction) in touched)
        {
            if (step.MaxHitCount >= 0 && hitCount >= step.MaxHitCount) break;
            if (!overlapping.Add(target)) continue;
            hitCount++;
            Match.Damage.ApplyHit(Cast, Index, target, hitDir);
            if (!step.EndWhileHit && ContinuesAfterHit()) continue;
            Pos = Vector3.Lerp(Pos, to, fraction);
            return false;
        }
        Pos = to;
        return !hasEnded;
    }

    /// <summary>Returns the position after the given time, and whether the flight ends there.</summary>
    protected virtual (Vector3 Pos, bool HasEnded) Advance(float seconds)
    {
        var distance = MathF.Min(remainingDistance, speed * seconds);
        remainingDistance -= distance;
        return (Pos + Dir * distance, remainingDistance <= 0.001f);
    }

    /// <summary>Whether it passes through a target that it has just hit.</summary>
    protected virtual bool ContinuesAfterHit() => true;

    protected void Slow(float fraction) => speed *= fraction;

    public override void End()
    {
        if (IsDeflected) return;
        var endSkillId = GetEndSkillId();
        if (endSkillId > 0) Match.Skills.Spawn(endSkillId, Pos, Cast.Skill.Rot, Cast.Source, Cast);
    }

    /// <summary>Returns the skill that starts where the flight ends; 0 for none.</summary>
    int GetEndSkillId()
    {
        if (HasHit) return step.ExplosionSkillId;
        if (step.NoHitSkillId > 0) return step.NoHitSkillId;
        return step.ExplosionWhileEnd ? step.ExplosionSkillId : 0;
    }

    public override void Deflect(SkillCast deflector)
    {
        IsDeflected = true;
        ContinueDeflected(deflector);
    }

    /// <summary>Casts the skill again from the current position.</summary>
    protected virtual void ContinueDeflected(SkillCast deflector)
    {
        var rot = deflector.Skill.Rot;
        Match.Skills.Spawn(Cast.Info.ClassId, CastOrigin(rot), rot, deflector.Source, target: Pos + Space.ToDirection(rot) * Length);
    }

    /// <summary>Whether it flies over a target: thrown weapons miss flattened toys.</summary>
    bool FliesOver(GameEntity target) =>
        Cast.Info.SkillType == SkillType.Throw && target is CharacterEntity toy && toy.IsRunning(MyActionType.Flat);
}

/// <summary>A projectile that passes through a limited number of targets, and is slowed down by each.</summary>
sealed class PiercingProjectile(SkillCast cast, int index) : Projectile(cast, index)
{
    int pierced;

    protected override bool ContinuesAfterHit()
    {
        var step = (HitInfoTrackPenetrate)Info;
        Slow(step.PenetrateSpeedRate);
        return step.MaxPenetrateCount < 0 || pierced++ < step.MaxPenetrateCount;
    }
}
