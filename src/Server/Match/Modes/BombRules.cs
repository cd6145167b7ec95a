using System.Numerics;
using Base;
using Common;

namespace Server;

/// <summary>
/// Bandits carry a bomb to one of two sites and must keep the guards away from it until it explodes. Planting and defusing need no button:
/// they begin when a toy stands still in the right place, and end when it does anything else.
/// </summary>
sealed class BombRules : RoundRules
{
    const float ThreatRange = 3, EscortDistance = 2;

    /// <summary>Robots attack enemies who come this close to what they guard.</summary>
    const float GuardRange = 5;

    /// <summary>Robots pick up useful items within this distance before they do anything else.</summary>
    const float PickUpRange = 4;

    /// <summary>Actions during which a toy can neither plant nor defuse the bomb.</summary>
    static readonly MyActionType[] busyActions =
    [
        MyActionType.Move, MyActionType.Slide, MyActionType.PlaceC4, MyActionType.DisposeC4, MyActionType.Stun,
        MyActionType.Skill, MyActionType.MovableSkill, MyActionType.Throw, MyActionType.Roll,
    ];

    AccessoryC4Entity? bomb;
    C4RegionEntity? targetSite;
    int roundCount;
    bool isPlanting;

    public BombRules(Match match) : base(match)
    {
        BombGame.SetRoleFaction(RoleType.T, Info.DefaultTFaction);
        BombGame.SetRoleFaction(RoleType.CT, Info.DefaultCTFaction);
    }

    GameTeamC4 BombGame => (GameTeamC4)Game;
    GameInfoTeamC4 Info => BombGame.InfoTeamC4;
    List<C4RegionEntity> BombSites => [.. Game.GetEntities<C4RegionEntity>()];
    CharacterEntity? Carrier => bomb is { OwnerId: > 0 } ? Game.Find<CharacterEntity>(bomb.OwnerId) : null;

    RoleType GetRole(CharacterEntity toy) => BombGame.GetRoleType(toy.Faction);

    IEnumerable<CharacterEntity> GetToys(RoleType role) => Toys.Where(toy => GetRole(toy) == role);

    public override AwardFormulas Formulas => AwardFormulas.Bomb;

    public override void Begin()
    {
        Match.Actions.Ended += (entity, action, completed) =>
        {
            if (completed && !IsPeace && bomb != null) OnActionCompleted(entity, action);
        };
        base.Begin();
    }

    /// <summary>Called when a toy or the bomb has completed an action.</summary>
    void OnActionCompleted(ActingEntity entity, ActionEntity action)
    {
        switch (action, bomb!.State)
        {
            case (PlaceC4ActionEntity, C4State.Idle) when entity == Carrier: Plant(); break;
            case (DisposeC4ActionEntity, C4State.Start): SetState(C4State.Dispose, MsgType.GAME_DISPOSE_C4); break;
            case (CountDownActionEntity, C4State.Start) when entity == bomb: Explode(); break;
        }
    }

    public override int GetSpawnSide(CharacterEntity toy) => BombGame.GetSpawnSide(toy.Faction);

    protected override void PrepareRound()
    {
        base.PrepareRound();
        CharacterEntity[] bandits = [.. GetToys(RoleType.T)];
        targetSite = Host.Current.Random.GetItems(BombSites.ToArray(), 1)[0];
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
                if (Carrier is { } carrier && IsIdle(carrier) && BombSites.Exists(site => IsAt(site, carrier)))
                    Match.Actions.Start(carrier, new PlaceC4ActionEntity { Time = Info.PlaceTime });
                if (Match.Scheduler.SecondsSince(BombGame.MatchStartTime) >= Info.MatchTime) EndRound(BombGame.GetRoleFaction(RoleType.CT));
                break;
            case C4State.Start:
                foreach (var guard in GetToys(RoleType.CT).Where(CanDefuse).ToList()) Defuse(guard);
                break;
            // End the round only after the explosion has hit, because nobody can be hurt once the round is over.
            case C4State.Explode: EndRound(BombGame.GetRoleFaction(RoleType.T)); break;
            default: EndRound(BombGame.GetRoleFaction(RoleType.CT)); break;
        }
    }

    /// <summary>Whether a toy stands still and does nothing else, so that it could plant or defuse the bomb.</summary>
    static bool IsIdle(CharacterEntity toy) =>
        toy.Health > 0 && !toy.ActionHandler!.Actions.Exists(static action => busyActions.Contains(action!.ActionType));

    static bool IsAt(C4RegionEntity site, CharacterEntity toy) => site.C4RegionInfo.PhyList.Exists(shape => site.Reaches(shape, toy));

    bool CanDefuse(CharacterEntity guard) => IsIdle(guard) && bomb!.Reaches(bomb.AccessoryC4Info.DisposePhyInfo, guard);

    void Defuse(CharacterEntity guard)
    {
        var time = BombGame.GetTool(guard) == null ? Info.DisposeTime : Info.QuickDisposeTime;
        Match.Actions.Start(guard, new DisposeC4ActionEntity { Time = time });
    }

    void Plant()
    {
        isPlanting = true;
        Match.Actions.StopAll(bomb!, MyActionType.AccessoryWeared);
        isPlanting = false;
        // This action also tells players who rejoin when the timer was started.
        Match.Actions.Start(bomb!, new CountDownActionEntity { Time = Info.ExplodeTime });
        SetState(C4State.Start, MsgType.GAME_PLACE_C4);
    }

    void Explode()
    {
        Match.Skills.Spawn(bomb!.AccessoryC4Info.ExplosionSkillID, bomb.Pos, bomb.Rot, bomb);
        SetState(C4State.Explode, MsgType.GAME_EXPLODE_C4);
    }

    public override void OnPlayerEntered(MatchPlayer player)
    {
        base.OnPlayerEntered(player);
        if (bomb is { State: C4State.Start }) Match.Send(player, MsgType.GAME_PLACE_C4, StateMessage);
    }

    C4Msg StateMessage => new() { EntityId = bomb!.Id, State = bomb.State };

    void SetState(C4State state, int message)
    {
        bomb!.State = state;
        Match.Broadcast(message, StateMessage);
    }

    /// <summary>A planted bomb stays exactly where it was planted, while a dropped one lands nearby.</summary>
    public override Vector3 GetDropPosition(GameEntity entity, Vector3 pos) => isPlanting && entity == bomb ? Carrier!.Pos : pos;

    public override bool CanPickUp(CharacterEntity toy, GameEntity entity) => entity switch
    {
        AccessoryC4Entity { State: var state } => state == C4State.Idle && GetRole(toy) == RoleType.T,
        AccessoryC4ToolEntity => GetRole(toy) == RoleType.CT,
        _ => true,
    };

    protected override void ResetRound()
    {
        roundCount++;
        if (Info.ChangeRoleScore > 0 && roundCount % Info.ChangeRoleScore == 0)
        {
            BombGame.ExchangeRole();
            Match.Broadcast(MsgType.GAME_EXCHANGE_ROLE, new GameMessageData());
        }
        base.ResetRound();
    }

    public override float? GetRespawnSeconds(CharacterEntity toy) => BombGame.GetReliveTime(toy);

    /// <summary>Each time a toy respawns, its next wait gets longer. Clients compute the same time.</summary>
    public override void OnRespawned(CharacterEntity toy) => BombGame.AddReliveTime(toy);

    // ---- robots

    public override bool MustStandStill(CharacterEntity toy) =>
        toy.IsRunning(MyActionType.PlaceC4) || toy.IsRunning(MyActionType.DisposeC4);

    public override RobotGoal? GetRobotGoal(CharacterEntity toy)
    {
        if (IsPeace || bomb == null || targetSite == null) return base.GetRobotGoal(toy);
        if (FindUsefulItem(toy) is { } item) return new RobotGoal(item, 0.1f);
        return GetRole(toy) == RoleType.T ? GetBanditGoal(toy) : GetGuardGoal(toy);
    }

    /// <summary>Returns a weapon for a toy without one, or a plaster for a weak toy.</summary>
    GameEntity? FindUsefulItem(CharacterEntity toy)
    {
        if (FindWeapon(toy, PickUpRange) is { } weapon) return weapon;
        var isWeak = toy.Hp < CharacterEntity.FullHp / 2;
        return isWeak ? FindNearest(toy, PickUpRange, entity => entity is ItemPassiveBuffEntity { ItemPassiveBuffInfo.Hp: > 0 }) : null;
    }

    /// <summary>Whether an enemy is so close that a robot fights before it goes on to plant or defuse the bomb.</summary>
    bool IsThreatened(CharacterEntity toy) => FindEnemies(toy).Any(enemy => enemy.DistanceTo(toy) < ThreatRange);

    RobotGoal? GetBanditGoal(CharacterEntity toy)
    {
        if (Carrier == toy) return IsThreatened(toy) ? null : new RobotGoal(targetSite!.Pos, ArrivalDistance: 0.8f);
        if (Carrier == null && bomb!.State == C4State.Idle) return new RobotGoal(bomb, 0.1f);
        var escorted = (GameEntity?)Carrier ?? bomb!;
        var guard = Toys.FirstOrDefault(other => other.IsRunning(MyActionType.DisposeC4))
            ?? FindEnemies(toy).Where(enemy => enemy.DistanceTo(escorted) < GuardRange).NearestTo(toy);
        return guard == null ? new RobotGoal(escorted, EscortDistance) : new RobotGoal(guard);
    }

    RobotGoal? GetGuardGoal(CharacterEntity toy)
    {
        if (bomb!.State == C4State.Start) return IsThreatened(toy) ? null : new RobotGoal(bomb, 0.6f);
        // One guard waits at each site, and the others search for the bomb.
        var index = GetToys(toy.Faction).ToList().IndexOf(toy);
        if (index >= BombSites.Count) return null;
        // If the carrier comes close to a site, the guards of both sites attack.
        var carrier = FindEnemies(toy).FirstOrDefault(enemy => enemy == Carrier);
        if (carrier != null && BombSites.Exists(bombSite => carrier.DistanceTo(bombSite) < GuardRange)) return new RobotGoal(carrier);
        var site = BombSites[index];
        return FindEnemies(toy).Any(enemy => enemy.DistanceTo(site) < GuardRange) ? null : new RobotGoal(GetPatrolPoint(site));
    }

    /// <summary>Returns the point to which a guard walks next. Guards patrol around their site instead of standing still.</summary>
    Vector3 GetPatrolPoint(C4RegionEntity site)
    {
        const int StayMilliseconds = 4000, TurnDegrees = 144;
        var corner = Match.Scheduler.Now / StayMilliseconds;
        var pos = site.Pos + Space.ToDirection(Space.Rotation(0, corner * TurnDegrees % 360, 0)) * EscortDistance;
        return Match.PathFinder.IsSafe(pos) ? pos : site.Pos;
    }
}
