using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// A bubble grows before whoever blows it, flies, floats for a while and catches the first whom it meets. It goes to him, never he to it,
/// or he would end up in walls. A blow, a push or a friend's touch pops it.
/// </summary>
sealed class FlyingBubble : Lasting
{
    /// <summary>A friend frees somebody by coming so close.</summary>
    const float Touch = 0.75f;

    readonly StInfoShootBubble step;
    readonly BubbleEntity bubble;
    readonly float size;
    readonly long end;
    BubbleFlyActionEntity? flight;
    CharacterEntity? prisoner;
    bool hasMet, isTurned;

    public FlyingBubble(Cast cast, int index) : this(cast, index, null)
    {
        bubble.Scale = size * step.FromScale;
        Match.Enter(bubble);
        Match.Actions.TryBegin((bubble, new BubbleScaleActionEntity
        {
            SourceId = cast.Source!.Id, Offset = step.Offset, Time = step.ScaleTime,
            StartScale = size, FromScale = step.FromScale, ToScale = step.ToScale,
        }));
        Match.Tell(MsgType.GAME_ENTITY_APPEAR, new EntityAppearMsg { Entity = bubble });
        Match.Agenda.In(step.ScaleTime, "a bubble that flies off", () =>
        {
            bubble.Scale = size * step.ToScale;
            if (!isTurned && !hasMet && IsThere) Fly(bubble.Pos);
        });
    }

    /// <param name="turned">A bubble that was turned round and goes on.</param>
    FlyingBubble(Cast cast, int index, BubbleEntity? turned) : base(cast, index)
    {
        step = (StInfoShootBubble)Info;
        size = cast.Skill.Scale * cast.Skill.GunBulletSizeScale;
        bubble = turned ?? (BubbleEntity)Scenery.Make(Match.Game, step.EntityClassId, cast.Place(step.Offset * size), cast.Skill.Rot)!;
        end = Match.Agenda.After(step.ScaleTime + bubble.BubbleInfo.LifeTime);
        if (turned != null) Fly(turned.Pos);
    }

    bool IsThere => Match.Game.HasEntity(bubble.Id);

    float Radius => ((bubble.BubbleInfo.PhyInfo as PhyCircleInfo)?.Radius ?? 0.5f) * size;

    public override Vector3? Flying => hasMet || !IsThere ? null : bubble.Pos;

    public override bool Step()
    {
        if (!IsThere) return false;
        if (prisoner != null) return Match.Guards.BubbleOf(prisoner) == bubble && !IsTouched(prisoner);
        // Who can't be caught pops it.
        if (hasMet) return Enclose();
        var from = bubble.Pos;
        if (flight != null) bubble.Pos = flight.At(Match.Agenda.Since(flight.StartTime));
        // As long as it grows it stays before whoever blows it.
        else if (Match.Game.HasEntity(Cast.Source!.Id)) bubble.Pos = Cast.Place(step.Offset * size);

        if (FirstMet(from) is not { } met) return Match.Agenda.Now < end;
        hasMet = true;
        Match.Casts.Burst(bubble.BubbleInfo.BubbleSkillId, met.Pos, Cast.Skill.Rot, Cast.Source, Cast, bubble.Id);
        return true;
    }

    /// <summary>Whom it meets on its way here, if its skill could hit him.</summary>
    GameEntity? FirstMet(Vector3 from)
    {
        if (SkillInfo.Find(bubble.BubbleInfo.BubbleSkillId) is not { TriggerList: [HitInfoPhy catches, ..] }) return null;
        return Match.Hits.Targets(Cast, catches)
            .Where(target => Shapes.Meets(from, bubble.Pos, target.Pos, Radius + Hits.Width(target)) != null)
            .FirstOrDefault(target => Match.Hits.IsInSight(from, target));
    }

    public override void End()
    {
        if (isTurned) return;
        Match.Remove(bubble);
        // It may have popped before it closed round whom its skill has caught.
        foreach (var toy in Match.Game.All<CharacterEntity>().ToList())
            if (toy.ActionHandler!.Find<CoveredByBubbleActionEntity>() is { } inside && inside.BubbleId == bubble.Id)
                Match.Actions.Stop(toy, inside);
    }

    public override void TurnRound(Cast by)
    {
        isTurned = true;
        Match.Casts.Last(new FlyingBubble(Match.Casts.GoOn(Cast, bubble.Pos, by), Index, bubble));
    }

    /// <summary>Its skill may have caught somebody: then bubble and toy belong together.</summary>
    bool Enclose()
    {
        prisoner = Match.Game.All<CharacterEntity>().FirstOrDefault(toy => Match.Guards.BubbleOf(toy) == bubble);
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
        var wall = Match.Movement.Ground.Ray(from, Space.Ahead(look), way, Match.Game.NavMask);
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
