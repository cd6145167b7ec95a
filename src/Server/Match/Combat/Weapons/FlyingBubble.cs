using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// A bubble that grows in front of the toy that blows it, flies off, floats for a while and catches the first target it meets. The bubble
/// moves to the target and never the other way round, otherwise the target would end up in walls. A hit, a push or the touch of a
/// teammate pops it.
/// </summary>
sealed class FlyingBubble : OngoingEffect
{
    /// <summary>Distance at which a teammate frees a caught toy.</summary>
    const float RescueDistance = 0.75f;

    readonly StInfoShootBubble step;
    readonly BubbleEntity bubble;
    readonly float size;
    readonly long endTime;
    BubbleFlyActionEntity? flight;
    CharacterEntity? caughtToy;
    bool hasHit, isDeflected;

    public FlyingBubble(SkillCast cast, int index) : this(cast, index, null)
    {
        bubble.Scale = size * step.FromScale;
        Match.AddWithoutBroadcast(bubble);
        Match.Actions.TryBegin((bubble, new BubbleScaleActionEntity
        {
            SourceId = cast.Source!.Id, Offset = step.Offset, Time = step.ScaleTime,
            StartScale = size, FromScale = step.FromScale, ToScale = step.ToScale,
        }));
        Match.Broadcast(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = bubble });
        Match.Scheduler.After(step.ScaleTime, "launch of a bubble", () =>
        {
            bubble.Scale = size * step.ToScale;
            if (!isDeflected && !hasHit && Exists) Fly(bubble.Pos);
        });
    }

    /// <param name="deflected">An existing bubble that continues after it was deflected.</param>
    FlyingBubble(SkillCast cast, int index, BubbleEntity? deflected) : base(cast, index)
    {
        step = (StInfoShootBubble)Info;
        size = cast.Skill.Scale * cast.Skill.GunBulletSizeScale;
        bubble = deflected
            ?? (BubbleEntity)EntityFactory.Create(Match.Game, step.EntityClassId, cast.ToWorld(step.Offset * size), cast.Skill.Rot)!;
        endTime = Match.Scheduler.TimeAfter(step.ScaleTime + bubble.BubbleInfo.LifeTime);
        if (deflected != null) Fly(deflected.Pos);
    }

    bool Exists => Match.Game.HasEntity(bubble.Id);

    float Radius => ((bubble.BubbleInfo.PhyInfo as PhyCircleInfo)?.Radius ?? 0.5f) * size;

    public override Vector3? DeflectablePos => hasHit || !Exists ? null : bubble.Pos;

    public override bool Step()
    {
        if (!Exists) return false;
        if (caughtToy != null) return Match.Protection.FindBubble(caughtToy) == bubble && !IsTouchedByTeammate(caughtToy);
        // The bubble pops if the target can't be caught.
        if (hasHit) return Enclose();
        var from = bubble.Pos;
        if (flight != null) bubble.Pos = flight.PositionAt(Match.Scheduler.SecondsSince(flight.StartTime));
        // While it grows, it stays in front of the toy that blows it.
        else if (Match.Game.HasEntity(Cast.Source!.Id)) bubble.Pos = Cast.ToWorld(step.Offset * size);

        if (FindTouchedTarget(from) is not { } target) return Match.Scheduler.Now < endTime;
        hasHit = true;
        Match.Skills.Spawn(bubble.BubbleInfo.BubbleSkillId, target.Pos, Cast.Skill.Rot, Cast.Source, Cast, bubble.Id);
        return true;
    }

    /// <summary>
    /// Returns the nearest target that the bubble has touched since it left a position, and that its skill can hit, or null.
    /// </summary>
    GameEntity? FindTouchedTarget(Vector3 from)
    {
        if (SkillInfo.Find(bubble.BubbleInfo.BubbleSkillId) is not { TriggerList: [HitInfoPhy hitInfo, ..] }) return null;
        return Match.Damage.FindTargets(Cast, hitInfo)
            .Where(target => CollisionMath.Sweep(from, bubble.Pos, target.Pos, Radius + DamageSystem.GetHitRadius(target)) != null)
            .Where(target => Match.Damage.HasLineOfSight(from, target))
            .MinBy(target => Vector3.DistanceSquared(from, target.Pos));
    }

    public override void End()
    {
        if (isDeflected) return;
        Match.Remove(bubble);
        // If the bubble popped after its skill had caught a toy, but before it closed around the toy, free the toy here.
        foreach (var toy in Match.Game.GetEntities<CharacterEntity>().ToList())
            if (toy.ActionHandler!.Find<CoveredByBubbleActionEntity>() is { } covered && covered.BubbleId == bubble.Id)
                Match.Actions.Stop(toy, covered);
    }

    public override void Deflect(SkillCast deflector)
    {
        isDeflected = true;
        Match.Skills.Run(new FlyingBubble(Match.Skills.CreateDeflected(Cast, bubble.Pos, deflector), Index, bubble));
    }

    /// <summary>Connects the bubble with the toy that its skill has caught.</summary>
    /// <returns>Whether the skill caught a toy.</returns>
    bool Enclose()
    {
        caughtToy = Match.Game.GetEntities<CharacterEntity>().FirstOrDefault(toy => Match.Protection.FindBubble(toy) == bubble);
        if (caughtToy?.ActionHandler!.Find<CoveredByBubbleActionEntity>() is not { } covered) return false;
        bubble.Pos = caughtToy.Pos with { Y = bubble.Pos.Y };
        Match.Actions.Start(bubble, new BubbleFlyActionEntity { StartPos = bubble.Pos, Rot = bubble.Rot });
        Match.Actions.Start(bubble, new BubbleCoverActionEntity
        {
            CharacterId = caughtToy.Id, BubbleId = bubble.Id, CoverCharacterActionCookie = covered.Cookie,
        });
        return true;
    }

    void Fly(Vector3 from)
    {
        var skill = Cast.Skill;
        var rot = skill.Rot;
        if (step.AngleVar > 0) rot *= Space.Rotation(0, (Host.Current.Random.NextSingle() - 0.5f) * step.AngleVar, 0);
        var distance = step.Speed * step.FlyTime * skill.GunFlySpeedScale * skill.GunDistanceScale;
        var wallDistance = Match.Movement.Ground.Raycast(from, Space.ToDirection(rot), distance, Match.Game.NavMask);
        flight = new BubbleFlyActionEntity
        {
            StartPos = from, Rot = rot, Dist = wallDistance ?? distance, Duration = step.FlyTime * skill.GunDistanceScale,
            Speed = step.Speed * skill.GunFlySpeedScale, Acceleration = step.Acceleration, AccelerateTime = step.AccelerateTime,
        };
        bubble.Pos = from;
        Match.Actions.Start(bubble, flight);
    }

    bool IsTouchedByTeammate(CharacterEntity toy) => Match.GetTeammates(toy).Any(friend => friend.DistanceTo(toy) < RescueDistance);
}
