using System.Numerics;
using Common;

namespace Server;

/// <summary>
/// The tutorial. It is directed by a scene on the player's client, whose requests are carried out here. It can't be failed: after a
/// knock-out the player respawns in the room of the current step, and the end always counts as a success.
/// </summary>
sealed class GuideRules(Match match) : ModeRules(match)
{
    /// <summary>Time for which a knocked-out character stays visible.</summary>
    const float RemoveDelaySeconds = 1.5f;

    /// <summary>A player who is this close to the bomb picks it up.</summary>
    const float BombPickUpRange = 0.75f;

    /// <summary>The client can't spawn anything more once the match contains this many entities.</summary>
    const int MaxEntities = 100;

    readonly Dictionary<CharacterEntity, GuidedToy> guidedToys = [];
    int spawnedEnemyCount;
    GuideGameProgressType progress;

    GameInfoGuide Info => (GameInfoGuide)Game.Info;

    public override bool HasCountdown => false;

    /// <summary>A client that reconnects starts the tutorial from the beginning.</summary>
    public override bool CanReturn => false;

    public override void Prepare(GamePlayerInfo info) => info.CharacterClassId = Const.NOVICE_CHARACTER_CLASS_ID;

    public override void Begin()
    {
        foreach (var npc in Info.NpcList) SpawnNpc(npc);
    }

    /// <summary>
    /// Spawn points are grouped by progress: group 0 is the start, group 1 belongs to the characters that the player meets, and the others
    /// belong to one room each.
    /// </summary>
    public override int GetSpawnSide(CharacterEntity toy) => progress switch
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
        foreach (var toy in guidedToys.Values.ToList()) toy.Step();
        if (progress is not (GuideGameProgressType.TakeWeapon2 or GuideGameProgressType.Boom)) return;
        foreach (var player in Match.Seats.People)
            if (player.Character is { Health: > 0 } toy) EquipBomb(toy);
    }

    /// <summary>Puts the bomb that has to be thrown into the hand of a player who reaches it, whatever they were holding.</summary>
    void EquipBomb(CharacterEntity toy)
    {
        if (Match.Holding.GetHeldWeapon(toy) is not { } held || IsBomb(held)) return;
        if (IsBomb(Game.GetEntity(toy.SpareWeapon))) Match.Holding.Switch(toy);
        else if (Game.GetEntities<WeaponEntity>().FirstOrDefault(IsAtHand) is { } bomb) Match.Holding.Equip(toy, bomb);

        bool IsAtHand(WeaponEntity weapon) =>
            IsBomb(weapon) && HoldingSystem.IsAvailable(weapon) && weapon.DistanceTo(toy) < BombPickUpRange;
    }

    static bool IsBomb(GameEntity? entity) => entity?.Info.ClassId == ClassIds.Bomb;

    public override float? GetRespawnSeconds(CharacterEntity toy) => toy.IsPlayer ? Info.ReliveDelay : null;

    public override void OnKnockedOut(CharacterEntity victim, CharacterEntity? killer)
    {
        if (guidedToys.Remove(victim))
            Match.Scheduler.After(RemoveDelaySeconds, "removal of a knocked-out toy", () => Match.Remove(victim));
    }

    /// <summary>Keeps robots from playing the tutorial for a player who is away.</summary>
    public override bool MustStandStill(CharacterEntity toy) => true;

    public override Dictionary<PlayerItemType, int> GetFixedRewards(Player player)
    {
        if (player.DataGameRecord.ContainsKey(Info.ClassId)) return [];
        // Half a level: the first match completes it, so no news of unlocks comes between the tutorial and that match.
        return new() { [PlayerItemType.Exp] = 20, [PlayerItemType.Money] = 25, [PlayerItemType.Medal] = 10 };
    }

    // ---- requests from the scene

    public int SetOrder(DriveAiRequest order)
    {
        if (Game.GetEntity(order.CharacterId) is not CharacterEntity toy) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (!guidedToys.TryGetValue(toy, out var guidedToy)) return ErrCode.GAME_ENTITY_NOT_EXIST;
        guidedToy.Order = order;
        return 0;
    }

    public int SpawnNextEnemy()
    {
        if (spawnedEnemyCount >= Info.EnemyList.Count) return ErrCode.GAME_ENTITY_NOT_EXIST;
        SpawnNpc(Info.EnemyList[spawnedEnemyCount++]);
        return 0;
    }

    /// <summary>
    /// Spawns an entity beside another entity, in its hand, or anywhere on the floor. Only entities that the tutorial preloads are allowed.
    /// </summary>
    public int Spawn(GuideSpawnEntityRequest request)
    {
        if (!Info.PreloadEntityId.Contains(request.EntityClassId)) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (Game.EntityDict.Count >= MaxEntities) return ErrCode.GAME_ENTITY_NOT_EXIST;
        var source = Game.GetEntity(request.SourceId);
        var pos = request.Pos == Vector3.Zero && source != null ? source.Pos : request.Pos;
        if (!float.IsFinite(pos.LengthSquared()) || !float.IsFinite(request.Rot.LengthSquared())) return ErrCode.ERR_INVALID_DATA;

        pos = Match.Movement.Ground.FindNearestWalkable(pos with { Y = Info.GroundHeight }, Game.NavMask);
        var entity = EntityFactory.Create(Game, request.EntityClassId, pos, Base.Space.NormalizeOrIdentity(request.Rot));
        if (entity == null) return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (entity is CharacterEntity toy) AddGuidedToy(toy, side: 1);
        else if (request.Drop)
        {
            Match.AddWithoutBroadcast(entity);
            Match.Broadcast(MsgType.GAME_DROP_ENTITY, new DropEntityMsg { SourceEntityId = request.SourceId, EntityList = [entity] });
        }
        else Match.Add(entity);
        if (request.Arm && entity is WeaponEntity weapon && source is CharacterEntity holder) Match.Holding.Equip(holder, weapon);
        return 0;
    }

    /// <summary>Spawns a weapon of the tutorial at a weapon spawn point.</summary>
    public int SpawnWeapon(WeaponSpawnRequest request)
    {
        if (Game.GetEntity(request.PosIndex) is not WeaponSpawnEntity point) return ErrCode.GAME_ENTITY_NOT_EXIST;
        return Spawn(new GuideSpawnEntityRequest { SourceId = point.Id, EntityClassId = request.ClassID, Rot = Quaternion.Identity });
    }

    /// <summary>
    /// Removes any entity except the toys of players. A gate is removed with all its parts. Knocked-out characters are left alone because
    /// they vanish on their own.
    /// </summary>
    public int Destroy(DestroyEntityRequest request)
    {
        if (Game.GetEntity(request.EntityId) is not { } entity || Match.Seats.FindPlayer(entity) != null)
            return ErrCode.GAME_ENTITY_NOT_EXIST;
        if (entity is CharacterEntity toy && !guidedToys.Remove(toy)) return 0;
        if (entity is FixtureBlockEntity gate)
        {
            var parts = Game.GetEntities<FixtureBlockEntity>().Where(other => other != gate && other.NavMask == gate.NavMask).ToList();
            foreach (var part in parts) Match.Remove(part, request.Immediate);
        }
        Match.Remove(entity, request.Immediate);
        return 0;
    }

    public int SetProgress(int step)
    {
        if (step is < 0 or > (int)GuideGameProgressType.Complete) return ErrCode.ERR_INVALID_DATA;
        progress = (GuideGameProgressType)step;
        // A beginner who has been hit a lot must not be weak when the next enemy appears.
        foreach (var toy in Match.Seats.People.Select(player => player.Character).OfType<CharacterEntity>())
            if (toy.Health < CharacterEntity.FullHp) Match.Damage.ApplyDamage(toy, null, -toy.GetProp(PropType.MaxHp));
        return 0;
    }

    void SpawnNpc(GuideNpcInfo npc)
    {
        var (positions, rotations) = (Info.StartPosList[npc.Faction].List, Info.StartRotList[npc.Faction].List);
        if (EntityFactory.Create(Game, npc.CharacterClassId, positions[npc.PosIndex], rotations[npc.PosIndex]) is not CharacterEntity toy)
            return;
        AddGuidedToy(toy, npc.Faction);
        if (npc.DefaultWeaponClassId > 0) Match.Holding.EquipNew(toy, npc.DefaultWeaponClassId);
    }

    void AddGuidedToy(CharacterEntity toy, int side)
    {
        toy.Faction = side;
        Formula.CALC_PROP(toy);
        Match.Add(toy);
        guidedToys[toy] = new(Match, toy);
    }
}
