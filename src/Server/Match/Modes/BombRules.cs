using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Bandits carry a bomb to one of two places and must keep the guards from it until it goes off. Nobody has to press anything for it:
/// whoever stands still at the right place begins, and whatever else he does ends it.
/// </summary>
sealed class BombRules : BoutRules
{
    /// <summary>Robots fight first when an enemy is so near, and keep so close to what they guard.</summary>
    const float Alarm = 2.5f, Escort = 2;

    /// <summary>They go for whoever comes so near to what they guard.</summary>
    const float Guarded = 5;

    /// <summary>What lies so near and helps them they fetch before anything else.</summary>
    const float Beside = 4;

    /// <summary>Whoever does one of these has no hands for a bomb.</summary>
    static readonly MyActionType[] busy =
    [
        MyActionType.Move, MyActionType.Slide, MyActionType.PlaceC4, MyActionType.DisposeC4, MyActionType.Stun,
        MyActionType.Skill, MyActionType.MovableSkill, MyActionType.Throw, MyActionType.Roll,
    ];

    AccessoryC4Entity? bomb;
    C4RegionEntity? target;
    int bouts;
    bool isPut;

    public BombRules(Match match) : base(match)
    {
        Bomb.SetRoleFaction(RoleType.T, Info.DefaultTFaction);
        Bomb.SetRoleFaction(RoleType.CT, Info.DefaultCTFaction);
    }

    GameTeamC4 Bomb => (GameTeamC4)Game;
    GameInfoTeamC4 Info => Bomb.InfoTeamC4;
    List<C4RegionEntity> Places => [.. Game.All<C4RegionEntity>()];
    CharacterEntity? Carrier => bomb is { OwnerId: > 0 } ? Game.Find<CharacterEntity>(bomb.OwnerId) : null;

    RoleType RoleOf(CharacterEntity toy) => Bomb.GetRoleType(toy.Faction);

    IEnumerable<CharacterEntity> ToysOf(RoleType role) => Toys.Where(toy => RoleOf(toy) == role);

    public override AwardFormulas Formulas => AwardFormulas.Bomb;

    public override void Begin()
    {
        Match.Actions.Ended += (entity, action, isOver) =>
        {
            if (isOver && !IsPeace && bomb != null) Finish(entity, action);
        };
        base.Begin();
    }

    /// <summary>Somebody, or the bomb, has done something as long as it takes.</summary>
    void Finish(ActingEntity entity, ActionEntity action)
    {
        switch (action, bomb!.State)
        {
            case (PlaceC4ActionEntity, C4State.Idle) when entity == Carrier: Place(); break;
            case (DisposeC4ActionEntity, C4State.Start): Tell(C4State.Dispose, MsgType.GAME_DISPOSE_C4); break;
            case (CountDownActionEntity, C4State.Start) when entity == bomb: Explode(); break;
        }
    }

    /// <summary>Places belong to the role: one side's lie nearer to where the bomb must go.</summary>
    public override int StartSide(CharacterEntity toy) => RoleOf(toy) == RoleType.T ? Info.DefaultTFaction : Info.DefaultCTFaction;

    protected override void Prepare()
    {
        base.Prepare();
        CharacterEntity[] bandits = [.. ToysOf(RoleType.T)];
        target = Host.Current.Random.GetItems(Places.ToArray(), 1)[0];
        bomb = Scenery.Make(Game, Info.C4ClassID, Vector3.Zero, Quaternion.Identity) as AccessoryC4Entity;
        if (bomb == null || bandits.Length == 0) return;
        var carrier = Host.Current.Random.GetItems(bandits, 1)[0];
        bomb.Pos = carrier.Pos;
        Match.Add(bomb);
        Match.Belongings.Wear(carrier, bomb);
    }

    public override void Step()
    {
        if (IsPeace || bomb == null) return;
        switch (bomb.State)
        {
            case C4State.Idle:
                if (Carrier is { } carrier && Rests(carrier) && Places.Exists(place => IsAt(place, carrier)))
                    Match.Actions.Start(carrier, new PlaceC4ActionEntity { Time = Info.PlaceTime });
                if (Match.Agenda.Since(Bomb.MatchStartTime) >= Info.MatchTime) End(Bomb.GetRoleFaction(RoleType.CT));
                break;
            case C4State.Start:
                foreach (var guard in ToysOf(RoleType.CT).Where(CanDispose).ToList()) Dispose(guard);
                break;
            // After the blast has hit: when a bout is over, nobody can be hurt.
            case C4State.Explode: End(Bomb.GetRoleFaction(RoleType.T)); break;
            default: End(Bomb.GetRoleFaction(RoleType.CT)); break;
        }
    }

    /// <summary>Whether a toy stands still and does nothing else, so that it could begin.</summary>
    static bool Rests(CharacterEntity toy) =>
        toy.Health > 0 && !toy.ActionHandler!.Actions.Exists(static action => busy.Contains(action!.ActionType));

    static bool IsAt(C4RegionEntity place, CharacterEntity toy) => place.C4RegionInfo.PhyList.Exists(shape => place.Reaches(shape, toy));

    bool CanDispose(CharacterEntity guard) => Rests(guard) && bomb!.Reaches(bomb.AccessoryC4Info.DisposePhyInfo, guard);

    void Dispose(CharacterEntity guard)
    {
        var time = Bomb.GetTool(guard) == null ? Info.DisposeTime : Info.QuickDisposeTime;
        Match.Actions.Start(guard, new DisposeC4ActionEntity { Time = time });
    }

    void Place()
    {
        isPut = true;
        Match.Actions.StopAll(bomb!, MyActionType.AccessoryWeared);
        isPut = false;
        // It tells those who come back since when the bomb ticks.
        Match.Actions.Start(bomb!, new CountDownActionEntity { Time = Info.ExplodeTime });
        Tell(C4State.Start, MsgType.GAME_PLACE_C4);
    }

    void Explode()
    {
        Match.Casts.Burst(bomb!.AccessoryC4Info.ExplosionSkillID, bomb.Pos, bomb.Rot, bomb);
        Tell(C4State.Explode, MsgType.GAME_EXPLODE_C4);
    }

    public override void Entered(MatchPlayer player)
    {
        base.Entered(player);
        if (bomb is { State: C4State.Start }) Match.Tell(player, MsgType.GAME_PLACE_C4, News);
    }

    C4Msg News => new() { EntityId = bomb!.Id, State = bomb.State };

    void Tell(C4State state, int message)
    {
        bomb!.State = state;
        Match.Tell(message, News);
    }

    /// <summary>It stays where it was put, and hops away only when it was lost.</summary>
    public override Vector3 FallsTo(GameEntity thing, Vector3 place) => isPut && thing == bomb ? Carrier!.Pos : place;

    public override bool MayTake(CharacterEntity toy, GameEntity thing) => thing switch
    {
        AccessoryC4Entity { State: var state } => state == C4State.Idle && RoleOf(toy) == RoleType.T,
        AccessoryC4ToolEntity => RoleOf(toy) == RoleType.CT,
        _ => true,
    };

    protected override void Reset()
    {
        bouts++;
        if (Info.ChangeRoleScore > 0 && bouts % Info.ChangeRoleScore == 0)
        {
            Bomb.ExchangeRole();
            Match.Tell(MsgType.GAME_EXCHANGE_ROLE, new GameMessageData());
        }
        base.Reset();
    }

    public override float? ReturnsAfter(CharacterEntity toy) => Bomb.GetReliveTime(toy);

    /// <summary>Clients reckon the same.</summary>
    public override void CameBack(CharacterEntity toy) => Bomb.AddReliveTime(toy);

    // ---- robots

    public override bool Stays(CharacterEntity toy) => toy.Does(MyActionType.PlaceC4) || toy.Does(MyActionType.DisposeC4);

    public override Wish? Wish(CharacterEntity toy)
    {
        if (IsPeace || bomb == null || target == null) return base.Wish(toy);
        if (Useful(toy) is { } thing) return new Wish(thing, 0.1f);
        return RoleOf(toy) == RoleType.T ? WishOfBandit(toy) : WishOfGuard(toy);
    }

    /// <summary>A weapon for empty hands, or a plaster for somebody weak.</summary>
    GameEntity? Useful(CharacterEntity toy)
    {
        if (WeaponFor(toy, Beside) is { } weapon) return weapon;
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        return isWeak ? NearestFor(toy, Beside, thing => thing is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 }) : null;
    }

    bool IsThreatened(CharacterEntity toy) => Foes(toy).Any(foe => foe.DistanceTo(toy) < Alarm);

    Wish? WishOfBandit(CharacterEntity toy)
    {
        if (Carrier == toy) return IsThreatened(toy) ? null : new Wish(target!.Pos, Near: 0.8f);
        if (Carrier == null && bomb!.State == C4State.Idle) return new Wish(bomb, 0.1f);
        var treasure = (GameEntity?)Carrier ?? bomb!;
        var guard = Toys.FirstOrDefault(other => other.Does(MyActionType.DisposeC4))
            ?? Foes(toy).Where(foe => foe.DistanceTo(treasure) < Guarded).NearestTo(toy);
        return guard == null ? new Wish(treasure, Escort) : new Wish(guard, 0.7f);
    }

    Wish? WishOfGuard(CharacterEntity toy)
    {
        if (bomb!.State == C4State.Start) return IsThreatened(toy) ? null : new Wish(bomb, 0.6f);
        // Two wait where it must come to, the others go and look for it.
        var number = ToysOf(toy.Faction).ToList().IndexOf(toy);
        if (number >= Places.Count) return null;
        // Whoever waits at the wrong one comes over.
        var carrier = Foes(toy).FirstOrDefault(foe => foe == Carrier);
        if (carrier != null && Places.Exists(place => carrier.DistanceTo(place) < Guarded)) return new Wish(carrier, 0.7f);
        var post = Places[number];
        return Foes(toy).Any(foe => foe.DistanceTo(post) < Guarded) ? null : new Wish(RoundOf(post));
    }

    /// <summary>Where the guard of a place walks to now. Nobody stands there like a statue for a minute.</summary>
    Vector3 RoundOf(C4RegionEntity post)
    {
        const int Stay = 4000, Turn = 144;
        var corner = Match.Agenda.Now / Stay;
        var place = post.Pos + Space.Ahead(Space.Rotation(0, corner * Turn % 360, 0)) * Escort;
        return Match.Paths.IsSafe(place) ? place : post.Pos;
    }
}
