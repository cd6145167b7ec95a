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
    readonly List<int> hits = [];
    readonly HashSet<GameEntity> hitTargets = [];
    float left;
    long last, nextTug;
    int tugs;
    Vector3 pos;
    (CharacterEntity Toy, ActionEntity Stay, HitInfoWeaponPartStay Info)? held;

    public FlyingWeaponPart(SkillCast cast, int index) : base(cast, index)
    {
        (step, weapon, holder) = ((StInfoWeaponPartFly)Info, cast.Weapon!, cast.Caster!);
        pos = cast.ToWorld(step.StartPos);
        var offset = cast.ToWorld(step.TargePos) - pos;
        dir = Space.NormalizeOrZero(offset);
        left = offset.Length() * CombatStats.GetProjectileScales(SkillType.WeaponPart, cast.Props).Farther;
        if (step.RaycastWall && Match.Movement.Ground.Raycast(pos, dir, left, Match.Game.NavMask) is { } wallDistance) left = wallDistance;
        last = Match.Scheduler.Now;
        flight = new WeaponPartFlyActionEntity
        {
            StartPos = pos, Rot = cast.Skill.Rot, MaxLength = left, PullOwner = step.PullOwner, StayEffectId = step.StayEffectId,
            TrackName = step.TrackName, Speed = step.Speed, FlyEffectId = step.FlyEffectId,
            BackTrackName = step.BackTrackName, BackSpeed = step.BackSpeed,
            BackEffectId = step.BackEffectId, BackSourceTriggerId = step.BackSourceTriggerId,
        };
        Match.Actions.Start(weapon, flight);
    }

    /// <summary>Adds a step of the skill that is applied to the targets it meets.</summary>
    public void Add(int hit) => hits.Add(hit);

    bool IsOut => weapon.IsRunning(held?.Stay ?? flight);

    public override bool Step()
    {
        if (!IsOut) return false;
        if (held is { } stuck) return Tug(stuck.Toy, stuck.Info);
        var distance = MathF.Min(left, step.Speed * Match.Scheduler.SecondsSince(last));
        last = Match.Scheduler.Now;
        var (start, end) = (pos, pos + dir * distance);
        pos = end;
        left -= distance;
        if (HitTargetsBetween(start, end)) return false;
        return held != null || left > 0.001f;
    }

    /// <summary>Hits the targets on a part of the way, the nearest first.</summary>
    /// <returns>Whether that ends the flight.</returns>
    bool HitTargetsBetween(Vector3 start, Vector3 end)
    {
        foreach (var hit in hits)
        {
            var hitInfo = (HitInfoPhy)Cast.Info.TriggerList[hit]!;
            if (hitInfo is HitInfoPeriod) continue;
            var radius = ((hitInfo.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * Cast.Skill.Scale;
            var found = from target in Match.Damage.FindTargets(Cast, hitInfo)
                        let fraction = CollisionMath.Sweep(start, end, target.Pos, radius + DamageSystem.HitRadius(target))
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
        // The hit may have broken the weapon.
        if (!IsOut) return false;
        var stay = new WeaponPartStayActionEntity { CureCharacterId = toy.Id, CureEffectId = step.StayEffectId };
        if (!Match.Actions.Start(weapon, stay)) return false;
        held = (toy, stay, stayInfo);
        nextTug = Match.Scheduler.TimeAfter(PeriodicHit?.Info.Interval ?? 0);
        return true;
    }

    /// <summary>The step that is applied repeatedly to the toy it sticks to, or null.</summary>
    (int Index, HitInfoPeriod Info)? PeriodicHit
    {
        get
        {
            foreach (var hit in hits)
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
        if (Match.Scheduler.Now < nextTug) return true;
        nextTug += ActionRunner.ToMilliseconds(hitInfo.Interval);
        if (Match.Damage.CanBeHit(toy)) Match.Damage.ApplyHit(Cast, hitIndex, toy, Space.NormalizeOrZero(toy.HorizontalOffsetTo(holder)));
        tugs++;
        return hitInfo.MaxHitPerPersion < 0 || tugs < hitInfo.MaxHitPerPersion;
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
