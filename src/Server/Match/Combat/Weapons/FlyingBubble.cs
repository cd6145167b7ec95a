using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// A bubble grows before whoever blows it, flies, floats for a while and catches the first whom it meets. It goes to him, never he to it,
/// or he would end up in walls. A blow, a push or a friend's touch pops it.
/// </summary>
sealed class FlyingBubble : OngoingEffect
{
    /// <summary>A friend frees somebody by coming so close.</summary>
    const float Touch = 0.75f;

    readonly StInfoShootBubble step;
    readonly BubbleEntity bubble;
    readonly float size;
    readonly long end;
    BubbleFlyActionEntity? flight;
    CharacterEntity? prisoner;
    bool hasMet, isDeflected;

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
        Match.Scheduler.After(step.ScaleTime, "a bubble that flies off", () =>
        {
            bubble.Scale = size * step.ToScale;
            if (!isDeflected && !hasMet && IsThere) Fly(bubble.Pos);
        });
    }

    /// <param name="turned">A bubble that was turned round and goes on.</param>
    FlyingBubble(SkillCast cast, int index, BubbleEntity? turned) : base(cast, index)
    {
        step = (StInfoShootBubble)Info;
        size = cast.Skill.Scale * cast.Skill.GunBulletSizeScale;
        bubble = turned ?? (BubbleEntity)EntityFactory.Create(Match.Game, step.EntityClassId, cast.Place(step.Offset * size), cast.Skill.Rot)!;
        end = Match.Scheduler.TimeAfter(step.ScaleTime + bubble.BubbleInfo.LifeTime);
        if (turned != null) Fly(turned.Pos);
    }

    bool IsThere => Match.Game.HasEntity(bubble.Id);

    float Radius => ((bubble.BubbleInfo.PhyInfo as PhyCircleInfo)?.Radius ?? 0.5f) * size;

    public override Vector3? DeflectablePos => hasMet || !IsThere ? null : bubble.Pos;

    public override bool Step()
    {
        if (!IsThere) return false;
        if (prisoner != null) return Match.Protection.BubbleOf(prisoner) == bubble && !IsTouched(prisoner);
        // Who can't be caught pops it.
        if (hasMet) return Enclose();
        var from = bubble.Pos;
        if (flight != null) bubble.Pos = flight.PositionAt(Match.Scheduler.SecondsSince(flight.StartTime));
        // As long as it grows it stays before whoever blows it.
        else if (Match.Game.HasEntity(Cast.Source!.Id)) bubble.Pos = Cast.Place(step.Offset * size);

        if (FirstMet(from) is not { } met) return Match.Scheduler.Now < end;
        hasMet = true;
        Match.Skills.Spawn(bubble.BubbleInfo.BubbleSkillId, met.Pos, Cast.Skill.Rot, Cast.Source, Cast, bubble.Id);
        return true;
    }

    /// <summary>Whom it meets on its way here, if its skill could hit him.</summary>
    GameEntity? FirstMet(Vector3 from)
    {
        if (SkillInfo.Find(bubble.BubbleInfo.BubbleSkillId) is not { TriggerList: [HitInfoPhy catches, ..] }) return null;
        return Match.Damage.FindTargets(Cast, catches)
            .Where(target => CollisionMath.Sweep(from, bubble.Pos, target.Pos, Radius + DamageSystem.HitRadius(target)) != null)
            .FirstOrDefault(target => Match.Damage.HasLineOfSight(from, target));
    }

    public override void End()
    {
        if (isDeflected) return;
        Match.Remove(bubble);
        // It may have popped before it closed round whom its skill has caught.
        foreach (var toy in Match.Game.GetEntities<CharacterEntity>().ToList())
            if (toy.ActionHandler!.Find<CoveredByBubbleActionEntity>() is { } inside && inside.BubbleId == bubble.Id)
                Match.Actions.Stop(toy, inside);
    }

    public override void Deflect(SkillCast by)
    {
        isDeflected = true;
        Match.Skills.Run(new FlyingBubble(Match.Skills.CreateDeflected(Cast, bubble.Pos, by), Index, bubble));
    }

    /// <summary>Its skill may have caught somebody: then bubble and toy belong together.</summary>
    bool Enclose()
    {
        prisoner = Match.Game.GetEntities<CharacterEntity>().FirstOrDefault(toy => Match.Protection.BubbleOf(toy) == bubble);
        if (prisoner?.ActionHandler!.Find<CoveredByBubbleActionEntity>() is not { } inside) return false;
        bubble.Pos = prisoner.Pos with { Y = bubble.Pos.Y };
        Match.Actions.Start(bubble, new BubbleFlyActionEntity { StartPos = bubble.Pos, Rot = bubble.Rot });
        Match.Actions.Start(bubble, new BubbleCoverActionEntity
        {
            CharacterId = prisoner.Id, BubbleId = bubble.Id, CoverCharacterActionCookie = inside.Cookie,
        });
        return true;
    }

    void Fly(Vector3 from)
    {
        var skill = Cast.Skill;
        var look = skill.Rot;
        if (step.AngleVar > 0) look *= Space.Rotation(0, (Host.Current.Random.NextSingle() - 0.5f) * step.AngleVar, 0);
        var way = step.Speed * step.FlyTime * skill.GunFlySpeedScale * skill.GunDistanceScale;
        var wall = Match.Movement.Ground.Raycast(from, Space.ToDirection(look), way, Match.Game.NavMask);
        flight = new BubbleFlyActionEntity
        {
            StartPos = from, Rot = look, Dist = wall ?? way, Duration = step.FlyTime * skill.GunDistanceScale,
            Speed = step.Speed * skill.GunFlySpeedScale, Acceleration = step.Acceleration, AccelerateTime = step.AccelerateTime,
        };
        bubble.Pos = from;
        Match.Actions.Start(bubble, flight);
    }

    bool IsTouched(CharacterEntity toy) => Match.FriendsOf(toy).Any(friend => friend.DistanceTo(toy) < Touch);
}
