using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Something flies and hits whom it meets. The whole way of each step counts, so that nobody is jumped over.</summary>
class Projectile : OngoingEffect
{
    readonly HitInfoTrack step;
    readonly float radius;

    /// <summary>Whom it has just met: it meets somebody again only when it has left him behind.</summary>
    readonly HashSet<GameEntity> overlapping = [];
    float speed, left;
    long last;
    int count;

    public Projectile(SkillCast cast, int index) : base(cast, index)
    {
        step = (HitInfoTrack)Info;
        var skill = cast.Skill;
        Pos = Start = cast.Place(step.StartPos);
        var end = step.TargetUseSkillTargetPos ? skill.TargetPos with { Y = Pos.Y } : cast.Place(step.TargetPos);
        var (farther, faster, larger) = CombatStats.GetProjectileScales(cast.Info.SkillType, cast.Props);
        // Who aims at a place hits that, however far his weapon reaches.
        if (step.TargetUseSkillTargetPos) farther = 1;
        (Dir, Length) = (Space.Normal(end - Pos), Vector3.Distance(Pos, end) * farther);
        speed = step.Speed * faster;
        radius = ((step.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * larger * skill.Scale;
        (left, last) = (Length, Match.Scheduler.Now);
        // It begins above what lies at the feet.
        foreach (var weapon in Match.Damage.FindTargets(cast, step).OfType<WeaponEntity>().Where(HoldingSystem.IsAvailable))
            if (CollisionMath.Sweep(cast.Origin, Start, weapon.Pos, radius + DamageSystem.HitRadius(weapon)) != null) overlapping.Add(weapon);
    }

    public Vector3 Start { get; }
    public Vector3 Pos { get; private set; }
    public Vector3 Dir { get; }
    public float Length { get; }
    public float Speed => speed;

    /// <summary>Whether it has met somebody whom it could hit.</summary>
    public bool HasHit => count > 0;

    public override Vector3? DeflectablePos => step.CanBeAttackback ? Pos : null;

    protected bool IsDeflected { get; private set; }

    /// <summary>The place from which it would have been cast to be here.</summary>
    protected Vector3 CastOrigin(Quaternion look) => Pos - Space.Rotate(look, step.StartPos);

    public override bool Step()
    {
        var seconds = Match.Scheduler.SecondsSince(last);
        last = Match.Scheduler.Now;
        var (to, isOver) = Next(seconds);
        var (dir, way) = (Space.Normal(to - Pos), Vector3.Distance(Pos, to));
        // Where a wall stands the way ends.
        if (step.Raycast && way > 0 && Match.Movement.Ground.Raycast(Pos, dir, way, Match.Game.NavMask) is { } wall)
            (to, isOver) = (Pos + dir * wall, true);
        var ahead = dir == Vector3.Zero ? Dir : dir;
        var blow = step.HitDirType == HitDirType.Pos ? ahead : Cast.Dir;
        var meets = from target in Match.Damage.FindTargets(Cast, step).ToList()
                    let share = CollisionMath.Sweep(Pos, to, target.Pos, radius + DamageSystem.HitRadius(target))
                    where share != null && !Passes(target)
                    orderby share
                    select (target, share.Value);
        var now = meets.ToList();
        overlapping.RemoveWhere(target => !now.Exists(meeting => meeting.target == target));
        foreach (var (target, share) in now)
        {
            if (step.MaxHitCount >= 0 && count >= step.MaxHitCount) break;
            if (!overlapping.Add(target)) continue;
            count++;
            Match.Damage.ApplyHit(Cast, Index, target, blow);
            if (!step.EndWhileHit && ContinuesAfterHit()) continue;
            Pos = Vector3.Lerp(Pos, to, share);
            return false;
        }
        Pos = to;
        return !isOver;
    }

    /// <summary>Where it is so many seconds later, and whether that is the end of its way.</summary>
    protected virtual (Vector3 Pos, bool IsOver) Next(float seconds)
    {
        var way = MathF.Min(left, speed * seconds);
        left -= way;
        return (Pos + Dir * way, left <= 0.001f);
    }

    /// <summary>Whether it flies on through whom it has just hit.</summary>
    protected virtual bool ContinuesAfterHit() => true;

    protected void Slow(float share) => speed *= share;

    public override void End()
    {
        if (IsDeflected) return;
        var next = GetEndSkillId();
        if (next > 0) Match.Skills.Spawn(next, Pos, Cast.Skill.Rot, Cast.Source, Cast);
    }

    /// <summary>The skill that it sets off where it ends; 0 for none.</summary>
    int GetEndSkillId()
    {
        if (HasHit) return step.ExplosionSkillId;
        if (step.NoHitSkillId > 0) return step.NoHitSkillId;
        return step.ExplosionWhileEnd ? step.ExplosionSkillId : 0;
    }

    public override void Deflect(SkillCast by)
    {
        IsDeflected = true;
        ContinueDeflected(by);
    }

    /// <summary>A dart is shot anew from where it is.</summary>
    protected virtual void ContinueDeflected(SkillCast by)
    {
        var look = by.Skill.Rot;
        Match.Skills.Spawn(Cast.Info.ClassId, CastOrigin(look), look, by.Source, target: Pos + Space.ToDirection(look) * Length);
    }

    /// <summary>What is thrown flies over who lies flat.</summary>
    bool Passes(GameEntity target) =>
        Cast.Info.SkillType == SkillType.Throw && target is CharacterEntity toy && toy.IsRunning(MyActionType.Flat);
}

/// <summary>Each one whom it goes through slows it down, and only so many let it through.</summary>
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

/// <summary>A thrown weapon. It lies where it lands, and breaks when it is worn out.</summary>
sealed class ThrownWeapon : Projectile
{
    readonly WeaponEntity weapon;
    readonly WeaponFlyActionEntity action;

    public ThrownWeapon(SkillCast cast, int index) : base(cast, index)
    {
        weapon = cast.Weapon!;
        var how = weapon.WeaponInfo.ThrowInfo!;
        action = new WeaponFlyActionEntity
        {
            SourceEntityId = cast.Source!.Id, SkillId = cast.Skill.Id,
            StartPos = Start, StartRot = Space.Rotation(how.Rotation), Rot = Space.LookAlong(Dir),
            Speed = SpeedOn(how.Track), RotSpeed = how.RotSpeed, Dist = Length, TrackName = how.Track,
            Scale = Formula.THROW_WEAPON_SCALE(cast.Props, weapon.Scale), Raycast = how.Raycast,
            // Clients let it fall where it hits, unless they are told that it flies on.
            Penetrate = how.Penetrate || !((HitInfoTrack)Info).EndWhileHit,
            // Who turns it round doesn't wear it out: the throw has.
            Cost = cast.Action == null ? 0 : how.Cost,
        };
        Match.Actions.Start(weapon, action);
    }

    public override bool Step() => weapon.IsRunning(action) && base.Step();

    protected override (Vector3 Pos, bool IsOver) Next(float seconds)
    {
        if (action.TrackName == "") return base.Next(seconds);
        var (pos, _, isOver) = action.StateAt(Match.Scheduler.SecondsSince(action.StartTime));
        return (pos, isOver);
    }

    public override void End()
    {
        if (IsDeflected) return;
        base.End();
        if (weapon.IsRunning(action))
            Match.Actions.Stop(weapon, action, Match.Holding.PlaceOnGround(weapon, action, Pos, Cast.Skill.Rot));
        if (weapon.Quality <= 0) Match.Break(weapon, Cast.Source);
    }

    /// <summary>A bomb may have gone off in this very step.</summary>
    protected override void ContinueDeflected(SkillCast by)
    {
        if (!Match.Game.HasEntity(weapon.Id)) return;
        var next = Match.Skills.CreateDeflected(Cast, CastOrigin(by.Skill.Rot), by);
        Match.Skills.Run(new ThrownWeapon(next, Index));
    }

    /// <summary>Tracks are played, faster or slower, so that it covers their way at its own speed.</summary>
    float SpeedOn(string name)
    {
        if (name == "" || AnimationManager.Instance.GetAnimationData(name) is not { } track) return Speed;
        const int Pieces = 60;
        var (way, last) = (0f, Vector3.Zero);
        for (var i = 0; i <= Pieces; i++)
        {
            track.Sample(track.GetTotalTime() * i / Pieces, out var pos, out _, out _);
            if (i > 0) way += Vector3.Distance(last, pos);
            last = pos;
        }
        return way <= 0 ? Speed : Speed * track.GetTotalTime() / (way * Length / WeaponFlyActionEntity.TrackLength);
    }
}
