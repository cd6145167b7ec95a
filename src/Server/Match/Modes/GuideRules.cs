using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// The first lesson: the player's own scene leads through it, and what it asks for happens here. Nobody can fail: who is knocked out comes
/// back in the room of his step, and the end is a success whenever it comes.
/// </summary>
sealed class GuideRules(Match match) : ModeRules(match)
{
    /// <summary>Seconds for which somebody who was knocked out is still seen.</summary>
    const float RemoveDelaySeconds = 1.5f;

    /// <summary>Who stands so near to the bomb wants it.</summary>
    const float Reach = 0.7f;

    /// <summary>So much can be in the rooms at once.</summary>
    const int MaxEntities = 100;

    readonly Dictionary<CharacterEntity, GuidedToy> guided = [];
    int appeared;
    GuideGameProgressType progress;

    GameInfoGuide Info => (GameInfoGuide)Game.Info;

    public override bool Gathers => false;

    /// <summary>Each client begins the lesson at its beginning.</summary>
    public override bool CanReturn => false;

    public override void Prepare(GamePlayerInfo seat) => seat.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;

    public override void Begin()
    {
        foreach (var npc in Info.NpcList) Appear(npc);
    }

    /// <summary>Side 0 starts the lesson, side 1 are those whom he meets, and then there is one for each room.</summary>
    public override int StartSide(CharacterEntity toy) => progress switch
    {
        >= GuideGameProgressType.FightBoss => 6,
        >= GuideGameProgressType.TakeWeapon2 => 5,
        >= GuideGameProgressType.Throw => 4,
        >= GuideGameProgressType.Attack => 3,
        >= GuideGameProgressType.TakeWeapon => 2,
        _ => 0,
    };

    public override void Step()
    {
        foreach (var toy in guided.Values.ToList()) toy.Step();
        if (progress is not (GuideGameProgressType.TakeWeapon2 or GuideGameProgressType.Boom)) return;
        foreach (var player in Match.Seats.People)
            if (player.Character is { Health: > 0 } toy) EquipBomb(toy);
    }

    /// <summary>Whoever comes to the bomb that he shall throw has it in his hand at once, whatever he held.</summary>
    void EquipBomb(CharacterEntity toy)
    {
        if (Match.Holding.HeldWeapon(toy) is not { } held || IsBomb(held)) return;
        if (IsBomb(Game.GetEntity(toy.SpareWeapon))) Match.Holding.Switch(toy);
        else if (Game.GetEntities<WeaponEntity>().FirstOrDefault(IsAtHand) is { } bomb) Match.Holding.Equip(toy, bomb);

        bool IsAtHand(WeaponEntity weapon) => IsBomb(weapon) && HoldingSystem.IsAvailable(weapon) && weapon.DistanceTo(toy) < Reach;
    }

    static bool IsBomb(GameEntity? thing) => thing?.Info.ClassId == ClassIds.Bomb;

    public override float? ReturnsAfter(CharacterEntity toy) => toy.IsPlayer ? Info.ReliveDelay : null;

    public override void KnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (guided.Remove(victim)) Match.Scheduler.After(RemoveDelaySeconds, "who was knocked out in the lesson", () => Match.Remove(victim));
    }

    /// <summary>Nobody plays the lesson for somebody who is away.</summary>
    public override bool Stays(CharacterEntity toy) => true;

    public override Dictionary<PlayerItemType, int> Prizes(Player player)
    {
        if (player.DataGameRecord.ContainsKey(Info.ClassId)) return [];
        return new() { [PlayerItemType.Exp] = 40, [PlayerItemType.Money] = 25, [PlayerItemType.Medal] = 10 };
    }

    // ---- what the scene asks for

    public int Drive(DriveAiRequest order)
    {
        if (Game.GetEntity(order.CharacterId) is not CharacterEntity toy) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (!guided.TryGetValue(toy, out var one)) return ErrCode.GAME_ENTITY_NOT_EXIST;
        one.Order = order;
        return 0;
    }

    /// <summary>The next of those who wait appears.</summary>
    public int SpawnNextEnemy()
    {
        if (appeared >= Info.EnemyList.Count) return ErrCode.GAME_ENTITY_NOT_EXIST;
        Appear(Info.EnemyList[appeared++]);
        return 0;
    }

    /// <summary>Only what the lesson knows can appear: beside an entity, in its hand, or somewhere on the floor.</summary>
    public int Spawn(GuideSpawnEntityRequest wish)
    {
        if (!Info.PreloadEntityId.Contains(wish.EntityClassId)) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (Game.EntityDict.Count >= MaxEntities) return ErrCode.GAME_ENTITY_NOT_EXIST;
        var source = Game.GetEntity(wish.SourceId);
        var place = wish.Pos == Vector3.Zero && source != null ? source.Pos : wish.Pos;
        if (!float.IsFinite(place.LengthSquared()) || !float.IsFinite(wish.Rot.LengthSquared())) return ErrCode.ERR_INVALID_DATA;

        place = Match.Movement.Ground.FindNearestWalkable(place with { Y = Info.GroundHeight }, Game.NavMask);
        var entity = EntityFactory.Create(Game, wish.EntityClassId, place, Base.Space.NormalizeOrIdentity(wish.Rot));
        if (entity == null) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (entity is CharacterEntity toy) Enter(toy, side: 1);
        else if (wish.Drop)
        {
            Match.AddWithoutBroadcast(entity);
            Match.Broadcast(MsgType.GAME_DROP_ENTITY, new DropEntityMsg { SourceEntityId = wish.SourceId, EntityList = [entity] });
        }
        else Match.Add(entity);
        if (wish.Arm && entity is WeaponEntity weapon && source is CharacterEntity holder) Match.Holding.Equip(holder, weapon);
        return 0;
    }

    /// <summary>Lets one of the known weapons appear at a place for weapons.</summary>
    public int SpawnWeapon(WeaponSpawnRequest wish)
    {
        if (Game.GetEntity(wish.PosIndex) is not WeaponSpawnEntity point) return ErrCode.GAME_ENTITY_NOT_EXIST;
        return Spawn(new GuideSpawnEntityRequest { SourceId = point.Id, EntityClassId = wish.ClassID, Rot = Quaternion.Identity });
    }

    /// <summary>
    /// Takes anything out of the lesson but people's toys, a gate with all its wings. Who was knocked out goes by himself.
    /// </summary>
    public int Destroy(DestroyEntityRequest wish)
    {
        if (Game.GetEntity(wish.EntityId) is not { } entity || Match.Seats.FindPlayer(entity) != null) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (entity is CharacterEntity toy && !guided.Remove(toy)) return 0;
        if (entity is FixtureBlockEntity gate)
        {
            var wings = Game.GetEntities<FixtureBlockEntity>().Where(other => other != gate && other.NavMask == gate.NavMask).ToList();
            foreach (var wing in wings) Match.Remove(wing, wish.Immediate);
        }
        Match.Remove(entity, wish.Immediate);
        return 0;
    }

    public int Record(int step)
    {
        if (step is < 0 or > (int)GuideGameProgressType.Complete) return ErrCode.ERR_INVALID_DATA;
        progress = (GuideGameProgressType)step;
        return 0;
    }

    void Appear(GuideNpcInfo npc)
    {
        var (places, looks) = (Info.StartPosList[npc.Faction].List, Info.StartRotList[npc.Faction].List);
        if (EntityFactory.Create(Game, npc.CharacterClassId, places[npc.PosIndex], looks[npc.PosIndex]) is not CharacterEntity toy) return;
        Enter(toy, npc.Faction);
        if (npc.DefaultWeaponClassId > 0) Match.Holding.EquipNew(toy, npc.DefaultWeaponClassId);
    }

    void Enter(CharacterEntity toy, int side)
    {
        toy.Faction = side;
        Formula.CALC_PROP(toy);
        Match.Add(toy);
        guided[toy] = new(Match, toy);
    }
}
