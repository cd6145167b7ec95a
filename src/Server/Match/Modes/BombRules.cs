using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Bandits carry a bomb to one of two places and must keep the guards from it until it goes off. Nobody has to press anything for it:
/// whoever stands still at the right place begins, and whatever else he does ends it.
/// </summary>
sealed class BombRules : RoundRules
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
    int rounds;
    bool isPut;

    public BombRules(Match match) : base(match)
    {
        BombGame.SetRoleFaction(RoleType.T, Info.DefaultTFaction);
        BombGame.SetRoleFaction(RoleType.CT, Info.DefaultCTFaction);
    }

    GameTeamC4 BombGame => (GameTeamC4)Game;
    GameInfoTeamC4 Info => BombGame.InfoTeamC4;
    List<C4RegionEntity> BombSites => [.. Game.GetEntities<C4RegionEntity>()];
    CharacterEntity? Carrier => bomb is { OwnerId: > 0 } ? Game.Find<CharacterEntity>(bomb.OwnerId) : null;

    RoleType RoleOf(CharacterEntity toy) => BombGame.GetRoleType(toy.Faction);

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
            case (DisposeC4ActionEntity, C4State.Start): SetState(C4State.Dispose, MsgType.GAME_DISPOSE_C4); break;
            case (CountDownActionEntity, C4State.Start) when entity == bomb: Explode(); break;
        }
    }

    /// <summary>Places belong to the role: one side's lie nearer to where the bomb must go.</summary>
    public override int StartSide(CharacterEntity toy) => RoleOf(toy) == RoleType.T ? Info.DefaultTFaction : Info.DefaultCTFaction;

    protected override void PrepareRound()
    {
        base.PrepareRound();
        CharacterEntity[] bandits = [.. ToysOf(RoleType.T)];
        target = Host.Current.Random.GetItems(BombSites.ToArray(), 1)[0];
        bomb = EntityFactory.Create(Game, Info.C4ClassID, Vector3.Zero, Quaternion.Identity) as AccessoryC4Entity;
        if (bomb == null || bandits.Length == 0) return;
        var carrier = Host.Current.Random.GetItems(bandits, 1)[0];
        bomb.Pos = carrier.Pos;
        Match.Add(bomb);
        Match.Inventory.Wear(carrier, bomb);
    }

    public override void Step()
    {
        if (IsPeace || bomb == null) return;
        switch (bomb.State)
        {
            case C4State.Idle:
                if (Carrier is { } carrier && Rests(carrier) && BombSites.Exists(place => IsAt(place, carrier)))
                    Match.Actions.Start(carrier, new PlaceC4ActionEntity { Time = Info.PlaceTime });
                if (Match.Scheduler.SecondsSince(BombGame.MatchStartTime) >= Info.MatchTime) End(BombGame.GetRoleFaction(RoleType.CT));
                break;
            case C4State.Start:
                foreach (var guard in ToysOf(RoleType.CT).Where(CanDispose).ToList()) Dispose(guard);
                break;
            // After the blast has hit: when a bout is over, nobody can be hurt.
            case C4State.Explode: End(BombGame.GetRoleFaction(RoleType.T)); break;
            default: End(BombGame.GetRoleFaction(RoleType.CT)); break;
        }
    }

    /// <summary>Whether a toy stands still and does nothing else, so that it could begin.</summary>
    static bool Rests(CharacterEntity toy) =>
        toy.Health > 0 && !toy.ActionHandler!.Actions.Exists(static action => busy.Contains(action!.ActionType));

    static bool IsAt(C4RegionEntity place, CharacterEntity toy) => place.C4RegionInfo.PhyList.Exists(shape => place.Reaches(shape, toy));

    bool CanDispose(CharacterEntity guard) => Rests(guard) && bomb!.Reaches(bomb.AccessoryC4Info.DisposePhyInfo, guard);

    void Dispose(CharacterEntity guard)
    {
        var time = BombGame.GetTool(guard) == null ? Info.DisposeTime : Info.QuickDisposeTime;
        Match.Actions.Start(guard, new DisposeC4ActionEntity { Time = time });
    }

    void Place()
    {
        isPut = true;
        Match.Actions.StopAll(bomb!, MyActionType.AccessoryWeared);
        isPut = false;
        // It tells those who come back since when the bomb ticks.
        Match.Actions.Start(bomb!, new CountDownActionEntity { Time = Info.ExplodeTime });
        SetState(C4State.Start, MsgType.GAME_PLACE_C4);
    }

    void Explode()
    {
        Match.Skills.Spawn(bomb!.AccessoryC4Info.ExplosionSkillID, bomb.Pos, bomb.Rot, bomb);
        SetState(C4State.Explode, MsgType.GAME_EXPLODE_C4);
    }

    public override void Entered(MatchPlayer player)
    {
        base.Entered(player);
        if (bomb is { State: C4State.Start }) Match.Send(player, MsgType.GAME_PLACE_C4, StateMessage);
    }

    C4Msg StateMessage => new() { EntityId = bomb!.Id, State = bomb.State };

    void SetState(C4State state, int message)
    {
        bomb!.State = state;
        Match.Broadcast(message, StateMessage);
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
        rounds++;
        if (Info.ChangeRoleScore > 0 && rounds % Info.ChangeRoleScore == 0)
        {
            BombGame.ExchangeRole();
            Match.Broadcast(MsgType.GAME_EXCHANGE_ROLE, new GameMessageData());
        }
        base.Reset();
    }

    public override float? ReturnsAfter(CharacterEntity toy) => BombGame.GetReliveTime(toy);

    /// <summary>Clients reckon the same.</summary>
    public override void CameBack(CharacterEntity toy) => BombGame.AddReliveTime(toy);

    // ---- robots

    public override bool Stays(CharacterEntity toy) => toy.IsRunning(MyActionType.PlaceC4) || toy.IsRunning(MyActionType.DisposeC4);

    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (IsPeace || bomb == null || target == null) return base.GetRobotGoal(toy);
        if (Useful(toy) is { } thing) return new RobotGoal(thing, 0.1f);
        return RoleOf(toy) == RoleType.T ? GetBanditGoal(toy) : GetGuardGoal(toy);
    }

    /// <summary>A weapon for empty hands, or a plaster for somebody weak.</summary>
    GameEntity? Useful(CharacterEntity toy)
    {
        if (WeaponFor(toy, Beside) is { } weapon) return weapon;
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        return isWeak ? NearestFor(toy, Beside, thing => thing is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 }) : null;
    }

    bool IsThreatened(CharacterEntity toy) => Foes(toy).Any(foe => foe.DistanceTo(toy) < Alarm);

    RobotGoal? GetBanditGoal(CharacterEntity toy)
    {
        if (Carrier == toy) return IsThreatened(toy) ? null : new RobotGoal(target!.Pos, Near: 0.8f);
        if (Carrier == null && bomb!.State == C4State.Idle) return new RobotGoal(bomb, 0.1f);
        var treasure = (GameEntity?)Carrier ?? bomb!;
        var guard = Toys.FirstOrDefault(other => other.IsRunning(MyActionType.DisposeC4))
            ?? Foes(toy).Where(foe => foe.DistanceTo(treasure) < Guarded).NearestTo(toy);
        return guard == null ? new RobotGoal(treasure, Escort) : new RobotGoal(guard, 0.7f);
    }

    RobotGoal? GetGuardGoal(CharacterEntity toy)
    {
        if (bomb!.State == C4State.Start) return IsThreatened(toy) ? null : new RobotGoal(bomb, 0.6f);
        // Two wait where it must come to, the others go and look for it.
        var number = ToysOf(toy.Faction).ToList().IndexOf(toy);
        if (number >= BombSites.Count) return null;
        // Whoever waits at the wrong one comes over.
        var carrier = Foes(toy).FirstOrDefault(foe => foe == Carrier);
        if (carrier != null && BombSites.Exists(place => carrier.DistanceTo(place) < Guarded)) return new RobotGoal(carrier, 0.7f);
        var post = BombSites[number];
        return Foes(toy).Any(foe => foe.DistanceTo(post) < Guarded) ? null : new RobotGoal(RoundOf(post));
    }

    /// <summary>Where the guard of a place walks to now. Nobody stands there like a statue for a minute.</summary>
    Vector3 RoundOf(C4RegionEntity post)
    {
        const int Stay = 4000, Turn = 144;
        var corner = Match.Scheduler.Now / Stay;
        var place = post.Pos + Space.ToDirection(Space.Rotation(0, corner * Turn % 360, 0)) * Escort;
        return Match.PathFinder.IsSafe(place) ? place : post.Pos;
    }
}
