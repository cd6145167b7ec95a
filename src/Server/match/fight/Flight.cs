using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>Something flies and hits whom it meets. The whole way of each step counts, so that nobody is jumped over.</summary>
class Flight : Lasting
{
    readonly HitInfoTrack step;
    readonly float speed, radius;
    float left;
    long last;
    int count;

    public Flight(Cast cast, int index) : base(cast, index)
    {
        step = (HitInfoTrack)Info;
        var (skill, props) = (cast.Skill, cast.Props);
        Pos = Start = cast.Place(step.StartPos);
        var end = step.TargetUseSkillTargetPos ? skill.TargetPos with { Y = Pos.Y } : cast.Place(step.TargetPos);
        // What is neither shot nor thrown flies as its file says.
        var (farther, faster, larger) = cast.Info.SkillType switch
        {
            SkillType.Gun => (skill.GunDistanceScale, skill.GunFlySpeedScale, skill.GunBulletSizeScale),
            SkillType.Throw => (Formula.THROW_DIST(props, 1), Formula.THROW_SPEED(props, 1), Formula.THROW_WEAPON_SCALE(props, 1)),
            _ => (1, 1, 1),
        };
        (Dir, Length, speed) = (Space.Normal(end - Pos), Vector3.Distance(Pos, end) * farther, step.Speed * faster);
        radius = ((step.PhyInfo as PhyCircleInfo)?.Radius ?? 0.3f) * larger * skill.Scale;
        (left, last) = (Length, cast.Match.Agenda.Now);
    }

    public Vector3 Start { get; }
    public Vector3 Pos { get; private set; }
    public Vector3 Dir { get; }
    public float Length { get; }
    public float Speed => speed;

    /// <summary>Whether it has met somebody whom it could hit.</summary>
    public bool HasHit => count > 0;

    public override bool Step()
    {
        var way = MathF.Min(left, speed * TimeManager.CalcTimeElapsed(last, Match.Agenda.Now));
        last = Match.Agenda.Now;
        // Where a wall stands the way ends.
        if (step.Raycast && Match.Movement.Ground.Ray(Pos, Dir, way, Match.Game.NavMask) is { } wall) (way, left) = (wall, wall);
        var to = Pos + Dir * way;
        var met = from target in Match.Hits.Targets(Cast, step).ToList()
                  let share = Shapes.Meets(Pos, to, target.Pos, radius + Hits.Width(target))
                  where share != null && !Passes(target)
                  orderby share
                  select (target, share.Value);
        foreach (var (target, share) in met.ToList())
        {
            if (step.MaxHitCount >= 0 && count >= step.MaxHitCount) break;
            count++;
            Match.Hits.Strike(Cast, Index, target, step.HitDirType == HitDirType.Pos ? Dir : Cast.Dir);
            if (!step.EndWhileHit) continue;
            Pos += Dir * way * share;
            return false;
        }
        Pos = to;
        return (left -= way) > 0.001f;
    }

    public override void End()
    {
        var next = HasHit || step.NoHitSkillId <= 0 ? step.ExplosionSkillId : step.NoHitSkillId;
        if (next > 0 && (HasHit || step.ExplosionWhileEnd || step.NoHitSkillId > 0)) Match.Casts.Burst(next, Pos, Cast.Skill.Rot, Cast.Source, Cast);
    }

    /// <summary>What is thrown flies over who lies flat.</summary>
    bool Passes(GameEntity target) => Cast.Info.SkillType == SkillType.Throw && target is CharacterEntity toy && toy.ActionHandler!.IsCurrentActionType(MyActionType.Flat);
}

/// <summary>A thrown weapon. It lies where it lands, and breaks when it is worn out.</summary>
sealed class ThrownWeapon : Flight
{
    readonly WeaponEntity weapon;
    readonly WeaponFlyActionEntity action;

    public ThrownWeapon(Cast cast, int index) : base(cast, index)
    {
        weapon = cast.Weapon!;
        var how = weapon.WeaponInfo.ThrowInfo!;
        action = new WeaponFlyActionEntity
        {
            SourceEntityId = cast.Source!.Id, StartPos = Start, StartRot = Space.Rotation(how.Rotation), Rot = Space.Look(Dir), Speed = Speed, RotSpeed = how.RotSpeed, Dist = Length,
            SkillId = cast.Skill.Id, Penetrate = how.Penetrate, Scale = weapon.Scale, Raycast = how.Raycast, Cost = how.Cost, TrackName = how.Track,
        };
        Match.Actions.Start(weapon, action);
    }

    public override bool Step() => weapon.ActionHandler!.Actions.Contains(action) && base.Step();

    public override void End()
    {
        base.End();
        if (weapon.ActionHandler!.Actions.Contains(action)) Match.Actions.Stop(weapon, action, Match.Hands.LayDown(weapon, action, Pos, Cast.Skill.Rot));
        if (weapon.Quality <= 0) Match.Break(weapon, Cast.Source);
    }
}
