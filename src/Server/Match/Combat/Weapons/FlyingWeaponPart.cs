using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// A part of a weapon flies off and comes back: a fist on its spring, a ball on its string. What it does to whom it meets, the
/// skill's other steps tell it. It may stick to somebody, tug at him, and let go when it has tugged enough, when the string is too
/// long or when one of the two falls.
/// </summary>
sealed class FlyingWeaponPart : OngoingEffect
{
    readonly StInfoWeaponPartFly step;
    readonly WeaponEntity weapon;
    readonly CharacterEntity holder;
    readonly WeaponPartFlyActionEntity flight;
    readonly Vector3 dir;
    readonly List<int> hits = [];
    readonly HashSet<GameEntity> met = [];
    float left;
    long last, nextTug;
    int tugs;
    Vector3 pos;
    (CharacterEntity Toy, ActionEntity Stay, HitInfoWeaponPartStay How)? held;

    public FlyingWeaponPart(SkillCast cast, int index) : base(cast, index)
    {
        (step, weapon, holder) = ((StInfoWeaponPartFly)Info, cast.Weapon!, cast.Caster!);
        pos = cast.Place(step.StartPos);
        var way = cast.Place(step.TargePos) - pos;
        dir = Space.Normal(way);
        left = way.Length() * CombatStats.GetProjectileScales(SkillType.WeaponPart, cast.Props).Farther;
        if (step.RaycastWall && Match.Movement.Ground.Raycast(pos, dir, left, Match.Game.NavMask) is { } wall) left = wall;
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

    /// <summary>Another step of the skill does something to whom it meets.</summary>
    public void Add(int hit) => hits.Add(hit);

    bool IsOut => weapon.IsRunning(held?.Stay ?? flight);

    public override bool Step()
    {
        if (!IsOut) return false;
        if (held is { } stuck) return Tug(stuck.Toy, stuck.How);
        var way = MathF.Min(left, step.Speed * Match.Scheduler.SecondsSince(last));
        last = Match.Scheduler.Now;
        var (start, end) = (pos, pos + dir * way);
        pos = end;
        left -= way;
        if (HitTargetsBetween(start, end)) return false;
        return held != null || left > 0.001f;
    }

    /// <summary>Hits whom it meets, the nearest first.</summary>
    /// <returns>Whether that ends its way.</returns>
    bool HitTargetsBetween(Vector3 start, Vector3 end)
    {
        foreach (var hit in hits)
        {
            var how = (HitInfoPhy)Cast.Info.TriggerList[hit]!;
            if (how is HitInfoPeriod) continue;
            var radius = ((how.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * Cast.Skill.Scale;
            var meets = from target in Match.Damage.FindTargets(Cast, how)
                        let share = CollisionMath.Sweep(start, end, target.Pos, radius + DamageSystem.HitRadius(target))
                        where share != null && !met.Contains(target)
                        orderby share
                        select (target, share.Value);
            foreach (var (target, share) in meets.ToList())
            {
                met.Add(target);
                pos = Vector3.Lerp(start, end, share);
                Match.Damage.ApplyHit(Cast, hit, target, dir);
                if (how is HitInfoWeaponPartStay { StayOnTargetWhileHit: true } stay && target is CharacterEntity { Health: > 0 } toy)
                    return !Stick(toy, stay);
                if (how is not HitInfoWeaponPart { EndFlyWhileHit: false }) return true;
            }
        }
        return false;
    }

    bool Stick(CharacterEntity toy, HitInfoWeaponPartStay how)
    {
        // A blow may have broken it in his hand.
        if (!IsOut) return false;
        var stay = new WeaponPartStayActionEntity { CureCharacterId = toy.Id, CureEffectId = step.StayEffectId };
        if (!Match.Actions.Start(weapon, stay)) return false;
        held = (toy, stay, how);
        nextTug = Match.Scheduler.TimeAfter(Tugs?.How.Interval ?? 0);
        return true;
    }

    /// <summary>What it does again and again to whom it sticks to.</summary>
    (int Index, HitInfoPeriod How)? Tugs
    {
        get
        {
            foreach (var hit in hits)
                if (Cast.Info.TriggerList[hit] is HitInfoPeriod how) return (hit, how);
            return null;
        }
    }

    bool Tug(CharacterEntity toy, HitInfoWeaponPartStay how)
    {
        pos = toy.Pos with { Y = pos.Y };
        if (Tugs is not (var tug, var again)) return false;
        if (!Match.Game.HasEntity(toy.Id) || toy.Health <= 0 || holder.Health <= 0) return false;
        if (toy.DistanceTo(holder) > how.StayMaxLength) return false;
        // The holder can't turn away from what he holds.
        if (how.RestrictSourceTurn) holder.Rot = Space.LookAlong(holder.HorizontalOffsetTo(toy));
        if (Match.Scheduler.Now < nextTug) return true;
        nextTug += ActionRunner.ToMilliseconds(again.Interval);
        if (Match.Damage.CanBeHit(toy)) Match.Damage.ApplyHit(Cast, tug, toy, Space.Normal(toy.HorizontalOffsetTo(holder)));
        tugs++;
        return again.MaxHitPerPersion < 0 || tugs < again.MaxHitPerPersion;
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
