using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// A part of a weapon that flies off and comes back, such as a fist on a spring or a ball on a string. Other steps of the skill define what
/// it does to the targets it meets. It may stick to a toy and tug at it, until it has tugged often enough, the string gets too long or one
/// of the two toys is knocked out.
/// </summary>
sealed class FlyingWeaponPart : OngoingEffect
{
    readonly StInfoWeaponPartFly step;
    readonly WeaponEntity weapon;
    readonly CharacterEntity holder;
    readonly WeaponPartFlyActionEntity flight;
    readonly Vector3 dir;
    readonly List<int> hitSteps = [];
    readonly HashSet<GameEntity> hitTargets = [];
    float remainingDistance;
    long lastStepTime, nextTugTime;
    int tugCount;
    Vector3 pos;
    (CharacterEntity Toy, ActionEntity Stay, HitInfoWeaponPartStay Info)? attachment;

    public FlyingWeaponPart(SkillCast cast, int index) : base(cast, index)
    {
        (step, weapon, holder) = ((StInfoWeaponPartFly)Info, cast.Weapon!, cast.Caster!);
        pos = cast.ToWorld(step.StartPos);
        var offset = cast.ToWorld(step.TargePos) - pos;
        dir = Space.NormalizeOrZero(offset);
        remainingDistance = offset.Length() * CombatStats.GetProjectileScales(SkillType.WeaponPart, cast.Props).Farther;
        if (step.RaycastWall && Match.Movement.Ground.Raycast(pos, dir, remainingDistance, Match.Game.NavMask) is { } wallDistance)
            remainingDistance = wallDistance;
        lastStepTime = Match.Scheduler.Now;
        flight = new WeaponPartFlyActionEntity
        {
            StartPos = pos, Rot = cast.Skill.Rot, MaxLength = remainingDistance,
            PullOwner = step.PullOwner, StayEffectId = step.StayEffectId,
            TrackName = step.TrackName, Speed = step.Speed, FlyEffectId = step.FlyEffectId,
            BackTrackName = step.BackTrackName, BackSpeed = step.BackSpeed,
            BackEffectId = step.BackEffectId, BackSourceTriggerId = step.BackSourceTriggerId,
        };
        Match.Actions.Start(weapon, flight);
    }

    /// <summary>Adds a step of the skill, which is applied to the targets that the part meets.</summary>
    public void AddHitStep(int stepIndex) => hitSteps.Add(stepIndex);

    bool IsOut => weapon.IsRunning(attachment?.Stay ?? flight);

    public override bool Step()
    {
        if (!IsOut) return false;
        if (attachment is { } stuck) return Tug(stuck.Toy, stuck.Info);
        var distance = MathF.Min(remainingDistance, step.Speed * Match.Scheduler.SecondsSince(lastStepTime));
        lastStepTime = Match.Scheduler.Now;
        var (start, end) = (pos, pos + dir * distance);
        pos = end;
        remainingDistance -= distance;
        if (HitTargetsBetween(start, end)) return false;
        return attachment != null || remainingDistance > 0.001f;
    }

    /// <summary>Hits the targets between two positions, the nearest first.</summary>
    /// <returns>Whether that ends the flight.</returns>
    bool HitTargetsBetween(Vector3 start, Vector3 end)
    {
        foreach (var hit in hitSteps)
        {
            var hitInfo = (HitInfoPhy)Cast.Info.TriggerList[hit]!;
            if (hitInfo is HitInfoPeriod) continue;
            var radius = ((hitInfo.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * Cast.Skill.Scale;
            var found = from target in Match.Damage.FindTargets(Cast, hitInfo)
                        let fraction = CollisionMath.Sweep(start, end, target.Pos, radius + DamageSystem.GetHitRadius(target))
                        where fraction != null && !hitTargets.Contains(target)
                        orderby fraction
                        select (target, fraction.Value);
            foreach (var (target, fraction) in found.ToList())
            {
                hitTargets.Add(target);
                pos = Vector3.Lerp(start, end, fraction);
                Match.Damage.ApplyHit(Cast, hit, target, dir);
                if (hitInfo is HitInfoWeaponPartStay { StayOnTargetWhileHit: true } stay && target is CharacterEntity { Health: > 0 } toy)
                    return !Stick(toy, stay);
                if (hitInfo is not HitInfoWeaponPart { EndFlyWhileHit: false }) return true;
            }
        }
        return false;
    }

    bool Stick(CharacterEntity toy, HitInfoWeaponPartStay stayInfo)
    {
        // The hit may have broken the weapon, and then the part is gone as well.
        if (!IsOut) return false;
        var stay = new WeaponPartStayActionEntity { CureCharacterId = toy.Id, CureEffectId = step.StayEffectId };
        if (!Match.Actions.Start(weapon, stay)) return false;
        attachment = (toy, stay, stayInfo);
        nextTugTime = Match.Scheduler.TimeAfter(PeriodicHit?.Info.Interval ?? 0);
        return true;
    }

    /// <summary>The step that is applied repeatedly while the part sticks to a toy, or null.</summary>
    (int Index, HitInfoPeriod Info)? PeriodicHit
    {
        get
        {
            foreach (var hit in hitSteps)
                if (Cast.Info.TriggerList[hit] is HitInfoPeriod hitInfo) return (hit, hitInfo);
            return null;
        }
    }

    bool Tug(CharacterEntity toy, HitInfoWeaponPartStay stayInfo)
    {
        pos = toy.Pos with { Y = pos.Y };
        if (PeriodicHit is not (var hitIndex, var hitInfo)) return false;
        if (!Match.Game.HasEntity(toy.Id) || toy.Health <= 0 || holder.Health <= 0) return false;
        if (toy.DistanceTo(holder) > stayInfo.StayMaxLength) return false;
        // The holder can't turn away from the caught toy.
        if (stayInfo.RestrictSourceTurn) holder.Rot = Space.LookAlong(holder.HorizontalOffsetTo(toy));
        if (Match.Scheduler.Now < nextTugTime) return true;
        nextTugTime += ActionRunner.ToMilliseconds(hitInfo.Interval);
        if (Match.Damage.CanBeHit(toy)) Match.Damage.ApplyHit(Cast, hitIndex, toy, Space.NormalizeOrZero(toy.HorizontalOffsetTo(holder)));
        tugCount++;
        return hitInfo.MaxHitPerPersion < 0 || tugCount < hitInfo.MaxHitPerPersion;
    }

    public override void End()
    {
        if (!IsOut) return;
        Match.Actions.Start(weapon, new WeaponPartBackActionEntity
        {
            StartPos = pos, TargetPos = holder.Pos with { Y = pos.Y },
            StartDelay = step.BackDelay, TrackName = step.BackTrackName, Speed = step.BackSpeed,
            EffectId = step.BackEffectId, SourceTriggerId = step.BackSourceTriggerId,
        });
    }
}
