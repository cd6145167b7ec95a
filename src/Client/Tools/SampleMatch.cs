using System.Numerics;
using System.Text.Json.Nodes;
using Base;
using Common;

namespace Client;

/// <summary>
/// A match with no server behind it: toys stand, run and do things as a file of the samples says. See <see cref="SampleEvents"/> for what
/// can happen.
/// </summary>
public sealed class SampleMatch
{
    const string Folder = "Match/";

    /// <summary>Seconds after which a change that is a deed begins.</summary>
    const float FirstActionSeconds = 0.3f;

    /// <summary>By which a change is known to be one.</summary>
    static readonly string[] actionKeys = ["Press", "Status", "Record"];

    /// <summary>The class of the mode, whose map is shown.</summary>
    public int Mode;

    /// <summary>For how many seconds it has been played; below 0 while all still choose their toys.</summary>
    public float Played = 10;

    /// <summary>The score of each side.</summary>
    public int[] Scores = [];

    /// <summary>The first one is the player's own.</summary>
    public List<Toy> Toys = [];

    /// <summary>The name of the toy that the player watches; he has none of his own then.</summary>
    public string Watches = "";

    /// <summary>What lies about.</summary>
    public List<Thing> Things = [];

    /// <summary>What the server tells, and when.</summary>
    public List<JsonObject> Happens = [];

    public class Thing
    {
        public int ClassId;
        public string Name = "";
        public Vector3 Pos;
        public float Yaw;

        /// <summary>Any members of its record: <c>{ "Hp": 4000, "Exp": 90, "Money": 12 }</c>.</summary>
        public JsonObject Has = [];

        /// <summary>What it does, and when.</summary>
        public List<JsonObject> Does = [];

        /// <summary>Its number in the match.</summary>
        public int Id;

        public Quaternion GetRotation() => Space.Rotation(0, Yaw, 0);
    }

    public sealed class Toy : Thing
    {
        public int Faction, Score;

        /// <summary>Whether the player has no toy in the match yet, but has perhaps chosen its class.</summary>
        public bool Chooses;

        /// <summary>Whether it runs where it looks.</summary>
        public bool Runs;

        /// <summary>The classes of the weapon in its hand and of the one put away; 0 for none.</summary>
        public int Weapon, SpareWeapon;

        /// <summary>The classes of what is in its bag, a cell each.</summary>
        public int[] Bag = [];

        /// <summary>The place in the match of who plays it.</summary>
        public GamePlayerInfo CreatePlayerInfo(int playerId) =>
            new() { PlayerId = playerId, Name = Name, CharacterClassId = ClassId, Faction = Faction };
    }

    int lastCookie;

    /// <summary>All that the sample itself brings into the match.</summary>
    public IEnumerable<Thing> All => Toys.Concat(Things);

    /// <summary>Whether somebody does what only a server can decide.</summary>
    public bool NeedsServer => All.SelectMany(thing => thing.Does).Any(deed => deed.ContainsKey("Press") || deed.ContainsKey("Status"));

    /// <summary>Reads records in which the names of toys and things can stand. What belongs to the map has the name of its class.</summary>
    public SampleReader Reader => new(name =>
    {
        var own = All.FirstOrDefault(thing => thing.Name == name);
        return own?.Id ?? MeManager.MainGame?.EntityDict.Values.FirstOrDefault(entity => entity.Info.Name == name)?.Id;
    });

    /// <summary>The names of all sample matches.</summary>
    public static IEnumerable<string> Names => ContentFiles.Shipped.List("Samples/Match");

    public static SampleMatch Load(string name) => new SampleReader().Read<SampleMatch>(Folder + name);

    /// <summary>Changes what the first toy is, has or does from the beginning: <c>{ "Weapon": 301, "Press": "Attack" }</c>.</summary>
    public void ApplyChanges(JsonObject changes)
    {
        foreach (var (name, value) in changes)
        {
            var change = new JsonObject { [name] = value!.DeepClone() };
            if (typeof(Toy).GetField(name) != null) Reader.Fill(Toys[0], change);
            else if (actionKeys.Contains(name))
            {
                change["At"] = FirstActionSeconds;
                Toys[0].Does.Add(change);
            }
            else
            {
                var known = typeof(Toy).GetFields().Select(field => field.Name).Concat(actionKeys);
                throw new InvalidDataException($"A toy has no {name}.{Spelling.Hint(name, known)}");
            }
        }
    }

    /// <summary>The scene that shows the match.</summary>
    public string Scene => GameManager.Instance.GetGameInfo(Mode)?.SceneName ?? throw Unknown;

    InvalidDataException Unknown => new($"The mode {Mode} of a sample match doesn't exist.");

    /// <summary>Puts the player into the match; the scene of its mode then shows it.</summary>
    public void Enter()
    {
        var game = GameManager.Instance.CreateGame(Mode) ?? throw Unknown;
        MeManager.Instance.Game = game;
        game.Started = Played >= 0;
        game.StartTime = game.Started ? TimeManager.Instance.GetTime() - (long)(Played * 1000) : 0;
        Prepare(game);
        AddToysAndThings(game);

        var reader = Reader;
        foreach (var thing in All.Where(thing => thing.Has.Count > 0)) reader.Fill(game.GetEntity(thing.Id)!, thing.Has);
        SampleEvents.Begin(this, reader);
    }

    /// <summary>Gives the match what its mode and its map bring along, and the scores.</summary>
    void Prepare(Game game)
    {
        if (game is GameTeamC4 { InfoTeamC4: var roles } bomb)
        {
            bomb.SetRoleFaction(RoleType.T, roles.DefaultTFaction);
            bomb.SetRoleFaction(RoleType.CT, roles.DefaultCTFaction);
        }
        if (game.Info.EnableGridTerrain)
        {
            var terrain = GameManager.Instance.GetGameGridTerrainInfo(Mode)!;
            var cells = terrain.GridTerrainPoses.Zip(terrain.GridTerrainIds);
            game.GridTerrain = new GameGridTerrain { Info = terrain, GroundHeight = game.Info.GroundHeight };
            game.GridTerrain.AddGrid(cells.ToDictionary(cell => cell.First, cell => cell.Second));
        }
        game.FactionScoreRecorder.Info = game.Info.FactionScoreInfo;
        foreach (var (side, score) in Scores.Index()) game.FactionScoreRecorder.UpdateFactionScore(side, score);
        foreach (var thing in game.Info.EntityList) Add(game, thing.ClassId, thing.Pos, thing.Rot);
    }

    /// <summary>Brings the sample's own toys and things into the match.</summary>
    void AddToysAndThings(Game game)
    {
        var me = MeManager.Instance;
        var ground = new CollisionMap(game.Info.Map!);
        foreach (var entity in game.EntityDict.Values) ground.Add(entity);
        foreach (var (i, toy) in Toys.Index())
            if (toy.Chooses) me.AddGamePlayer(toy.CreatePlayerInfo(i == 0 ? me.Player!.Id : -1 - i));
        if (Toys.Count > 0) me.MeFaction = Toys[0].Faction;
        foreach (var toy in Toys.Where(toy => !toy.Chooses))
        {
            // Another map may have a wall there.
            var place = ground.FindNearestWalkable(toy.Pos, game.NavMask);
            var entity = Add(game, toy.ClassId, place, toy.GetRotation());
            if (entity is CharacterEntity character) AssignPlayer(game, toy, character);
        }
        foreach (var thing in Things)
        {
            var entity = Add(game, thing.ClassId, thing.Pos, thing.GetRotation());
            if (entity != null) thing.Id = entity.Id;
        }
    }

    /// <summary>Lets the usual sample match have been played, for the windows that show how it has ended.</summary>
    public static GameCompleteManager End()
    {
        var result = GameCompleteManager.Instance;
        result.SetResult(Load("brawl").Result());
        result.Scores = (40, 31);
        return result;
    }

    /// <summary>How it ends for the first toy: his side wins, and he is its best.</summary>
    GameResult Result()
    {
        const int firstLoss = 5000, firstWin = 6000, firstBest = 7000, poses = 5;
        var toys = Toys.Select((toy, i) => new CharacterCompleteInfo(Make(toy))
        {
            Id = i, Name = toy.Name, Faction = toy.Faction, PlayerId = -i,
            LoseActionId = firstLoss + i % poses, WinActionId = firstWin + i % poses, MVPActionId = firstBest + i % poses,
        }).ToList();
        var best = toys[0];
        var bestOfOthers = toys.FindLastIndex(toy => toy.Faction != best.Faction);
        return new()
        {
            Win = true, WinFaction = best.Faction, Rank = 0, KillCount = 6,
            MeCharacter = best, EndCharacterList = toys, Mvp = [0, bestOfOthers],
            MoneyReason = new() { [MoneyReason.Win] = 10, [MoneyReason.Mvp] = 5 },
            AwardDict = new() { [PlayerItemType.Exp] = 40, [PlayerItemType.Money] = 15, [PlayerItemType.Medal] = 4 },
        };

        static CharacterEntity Make(Toy toy) => (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(toy.ClassId)!;
    }

    /// <summary>Gives a toy its player, his score, and what it carries.</summary>
    void AssignPlayer(Game game, Toy toy, CharacterEntity character)
    {
        var me = MeManager.Instance;
        toy.Id = character.Id;
        character.Name = toy.Name;
        character.Faction = toy.Faction;
        character.IsPlayer = true;
        character.Hp = CharacterEntity.FullHp;
        var isOwn = Watches == "" && me.CharacterEntity == null;
        character.PlayerID = isOwn ? me.Player?.Id ?? 0 : -character.Id;
        if (isOwn) me.CharacterEntity = character;
        if (Watches != "" && toy.Name == Watches)
        {
            me.IsObserve = true;
            me.ObserveCharacterId = character.Id;
            me.ObserveCharacterEntity = character;
        }
        me.AddGamePlayer(toy.CreatePlayerInfo(character.PlayerID));
        game.PlayerKillRecorder.AddGameData(new CharacterGameData { CharacterId = character.Id, Faction = toy.Faction, Score = toy.Score });
        Equip(game, toy, character);
    }

    void Equip(Game game, Toy toy, CharacterEntity character)
    {
        if (toy.Runs)
        {
            var dir = Space.ToDirection(character.Rot);
            Begin(character, new MoveActionEntity { StartPos = character.Pos, Dir = dir, Speed = character.GetSpeed(rush: false) });
        }
        if (Make(toy.Weapon) is { } weapon)
        {
            Begin(weapon, new WeaponArmedActionEntity { CharacterId = character.Id });
            Begin(character, new ArmWeaponActionEntity { WeaponId = weapon.Id });
        }
        if (Make(toy.SpareWeapon) is { } spare)
        {
            Begin(spare, new WeaponSparedActionEntity { CharacterId = character.Id });
            Begin(character, new SpareWeaponActionEntity { WeaponId = spare.Id });
        }
        foreach (var (cell, classId) in toy.Bag.Index())
        {
            if (Make(classId) is not { } item) continue;
            Begin(item, new InBagActionEntity { CharacterId = character.Id, BagIndex = cell });
            character.Bag[cell] = new BagCell { Index = cell, Entities = [item.Id] };
        }

        GameEntity? Make(int classId) => classId > 0 ? Add(game, classId, character.Pos, character.Rot) : null;
    }

    /// <summary>Lets something be under way when the match is shown.</summary>
    void Begin(GameEntity entity, ActionEntity action)
    {
        lastCookie++;
        action.Cookie = lastCookie;
        action.StartTime = TimeManager.Instance.GetTime();
        ((ActingEntity)entity).ActionHandler!.Actions.Add(action);
    }

    static GameEntity? Add(Game game, int classId, Vector3 pos, Quaternion rot)
    {
        if (GameEntityManager.Instance.CreateGameEntity(classId) is not { } entity) return null;
        entity.Id = game.EntityDict.Count + 1;
        (entity.Pos, entity.Rot) = (pos, rot);
        if (entity is ActingEntity acting)
            acting.ActionHandler = entity is CharacterEntity ? new ActionHandlerCharacter() : new ActionHandlerWeapon();
        game.AddEntity(entity);
        if (entity is CharacterEntity character)
        {
            character.SetExp(0);
            Formula.CALC_PROP(character);
        }
        if (entity is CharacterEntity or FixtureEntity) entity.Health = CharacterEntity.FullHp;
        return entity;
    }
}
