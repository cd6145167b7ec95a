using System.Numerics;
using System.Text.Json.Nodes;
using Base;
using Common;

namespace Client;

/// <summary>
/// A match without a server, in which toys stand, run and act as described in a sample file. <see cref="SampleEvents"/> explains what can
/// happen in it.
/// </summary>
public sealed class SampleMatch
{
    const string Folder = "Match/";

    /// <summary>The start time of the actions that <see cref="ApplyChanges"/> adds.</summary>
    const float FirstActionSeconds = 0.3f;

    /// <summary>The ids of all players but the local one start here.</summary>
    const int FirstOtherPlayerId = 1000;

    /// <summary>A change with one of these keys is an action.</summary>
    static readonly string[] actionKeys = ["Press", "Status", "Record"];

    /// <summary>The id of the mode, which also determines the map.</summary>
    public int Mode;

    /// <summary>How long the match has been running, in seconds; below 0 while the players are still choosing their toys.</summary>
    public float Played = 10;

    /// <summary>The score of each side.</summary>
    public int[] Scores = [];

    /// <summary>The first toy belongs to the local player.</summary>
    public List<Toy> Toys = [];

    /// <summary>The name of the toy that the player spectates. The player then has no toy.</summary>
    public string Watches = "";

    /// <summary>Everything that the sample adds besides the toys.</summary>
    public List<Thing> Things = [];

    /// <summary>The messages of the server, with their times.</summary>
    public List<JsonObject> Happens = [];

    public class Thing
    {
        public int ClassId;
        public string Name = "";
        public Vector3 Pos;
        public float Yaw;

        /// <summary>Values for any members of its record: <c>{ "Hp": 4000, "Exp": 90, "Money": 12 }</c>.</summary>
        public JsonObject Has = [];

        /// <summary>Its actions, with their times.</summary>
        public List<JsonObject> Does = [];

        /// <summary>Its entity id.</summary>
        public int Id;

        public Quaternion GetRotation() => Space.Rotation(0, Yaw, 0);
    }

    public sealed class Toy : Thing
    {
        public int Faction, Score;

        /// <summary>Whether the player is still choosing a toy. The class is the current choice, if any.</summary>
        public bool Chooses;

        /// <summary>Whether it runs in the direction that it faces.</summary>
        public bool Runs;

        /// <summary>The class ids of the held and the spare weapon; 0 for none.</summary>
        public int Weapon, SpareWeapon;

        /// <summary>The class ids of the items in its bag, one for each cell.</summary>
        public int[] Bag = [];

        /// <summary>Creates the record of the toy's player for the match.</summary>
        public GamePlayerInfo CreatePlayerInfo(int playerId) =>
            new() { PlayerId = playerId, Name = Name, CharacterClassId = ClassId, Faction = Faction };
    }

    int lastCookie;

    /// <summary>Everything that the sample adds to the match.</summary>
    public IEnumerable<Thing> ToysAndThings => Toys.Concat(Things);

    /// <summary>Whether there is an action whose result only a server can decide.</summary>
    public bool NeedsServer =>
        ToysAndThings.SelectMany(thing => thing.Does).Any(action => action.ContainsKey("Press") || action.ContainsKey("Status"));

    /// <summary>Reads records that can contain names instead of entity ids. An entity of the map has the name of its class.</summary>
    public SampleReader Reader => new(name =>
    {
        var sampleEntity = ToysAndThings.FirstOrDefault(thing => thing.Name == name);
        return sampleEntity?.Id ?? MeManager.MainGame?.EntityDict.Values.FirstOrDefault(entity => entity.Info.Name == name)?.Id;
    });

    /// <summary>The names of all sample matches.</summary>
    public static IEnumerable<string> Names => ContentFiles.Shipped.List("Samples/Match");

    public static SampleMatch Load(string name) => new SampleReader().Read<SampleMatch>(Folder + name);

    /// <summary>Changes the first toy or adds an action to it: <c>{ "Weapon": 301, "Press": "Attack" }</c>.</summary>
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
                var knownNames = typeof(Toy).GetFields().Select(field => field.Name).Concat(actionKeys);
                throw new InvalidDataException($"A toy has no {name}.{Spelling.Hint(name, knownNames)}");
            }
        }
    }

    /// <summary>The scene that shows the match.</summary>
    public string Scene => GameManager.Instance.GetGameInfo(Mode)?.SceneName ?? throw UnknownMode;

    InvalidDataException UnknownMode => new($"The mode {Mode} of a sample match doesn't exist.");

    /// <summary>Enters the match, so that the scene of its mode can show it.</summary>
    public void Enter()
    {
        var game = GameManager.Instance.CreateGame(Mode) ?? throw UnknownMode;
        MeManager.Instance.Game = game;
        game.Started = Played >= 0;
        game.StartTime = game.Started ? TimeManager.Instance.GetTime() - (long)(Played * 1000) : 0;
        Prepare(game);
        AddToysAndThings(game);

        var reader = Reader;
        foreach (var thing in ToysAndThings.Where(thing => thing.Has.Count > 0)) reader.Fill(game.GetEntity(thing.Id)!, thing.Has);
        SampleEvents.Begin(Happens, ToysAndThings, reader);
    }

    /// <summary>Schedules the messages of the server if the match runs on the practice server, which has already scheduled the actions.</summary>
    public void ScheduleMessages() => SampleEvents.Begin(Happens, [], Reader);

    /// <summary>Adds everything that belongs to the mode and its map, and sets the scores.</summary>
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

    /// <summary>Adds the sample's own toys and things.</summary>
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
            // On another map, the position may be inside a wall, so move to the nearest walkable one.
            var position = ground.FindNearestWalkable(toy.Pos, game.NavMask);
            var entity = Add(game, toy.ClassId, position, toy.GetRotation());
            if (entity is CharacterEntity character) AssignPlayer(game, toy, character);
        }
        foreach (var thing in Things)
        {
            var entity = Add(game, thing.ClassId, thing.Pos, thing.GetRotation());
            if (entity != null) thing.Id = entity.Id;
        }
    }

    /// <summary>Sets the result of the default sample match, for the windows that show results.</summary>
    public static GameCompleteManager SetSampleResult()
    {
        var result = GameCompleteManager.Instance;
        result.SetResult(Load("brawl").CreateResult());
        result.Scores = (40, 31);
        result.Figures = new() { KillCount = 6, HelpCount = 3, DieCount = 2 };
        return result;
    }

    /// <summary>Creates a result in which the first toy's side wins and that toy is its best player.</summary>
    GameResult CreateResult()
    {
        const int firstLoseAction = 5000, firstWinAction = 6000, firstMvpAction = 7000, actionCount = 5;
        var toys = Toys.Select((toy, i) => new CharacterCompleteInfo(Make(toy))
        {
            Id = i, Name = toy.Name, Faction = toy.Faction, PlayerId = -i,
            LoseActionId = firstLoseAction + i % actionCount, WinActionId = firstWinAction + i % actionCount,
            MVPActionId = firstMvpAction + i % actionCount,
        }).ToList();
        var bestToy = toys[0];
        var bestOfOthers = toys.FindLastIndex(toy => toy.Faction != bestToy.Faction);
        return new()
        {
            Win = true, WinFaction = bestToy.Faction, Rank = 0, KillCount = 6,
            MeCharacter = bestToy, EndCharacterList = toys, Mvp = [0, bestOfOthers],
            MoneyReason = new() { [MoneyReason.Win] = 10, [MoneyReason.Mvp] = 5 },
            AwardDict = new() { [PlayerItemType.Exp] = 40, [PlayerItemType.Money] = 15, [PlayerItemType.Medal] = 4 },
        };

        static CharacterEntity Make(Toy toy) => (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(toy.ClassId)!;
    }

    /// <summary>Gives a toy its player, its score and its items.</summary>
    void AssignPlayer(Game game, Toy toy, CharacterEntity character)
    {
        var me = MeManager.Instance;
        toy.Id = character.Id;
        character.Name = toy.Name;
        character.Faction = toy.Faction;
        character.IsPlayer = true;
        character.Hp = CharacterEntity.FullHp;
        var isOwn = Watches == "" && me.CharacterEntity == null;
        character.PlayerID = isOwn ? me.Player?.Id ?? 0 : FirstOtherPlayerId + character.Id;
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
            AddRunningAction(character,
                new MoveActionEntity { StartPos = character.Pos, Dir = dir, Speed = character.GetSpeed(rush: false) });
        }
        if (Make(toy.Weapon) is { } weapon)
        {
            AddRunningAction(weapon, new WeaponArmedActionEntity { CharacterId = character.Id });
            AddRunningAction(character, new ArmWeaponActionEntity { WeaponId = weapon.Id });
        }
        if (Make(toy.SpareWeapon) is { } spare)
        {
            AddRunningAction(spare, new WeaponSparedActionEntity { CharacterId = character.Id });
            AddRunningAction(character, new SpareWeaponActionEntity { WeaponId = spare.Id });
        }
        foreach (var (cell, classId) in toy.Bag.Index())
        {
            if (Make(classId) is not { } item) continue;
            AddRunningAction(item, new InBagActionEntity { CharacterId = character.Id, BagIndex = cell });
            character.Bag[cell] = new BagCell { Index = cell, Entities = [item.Id] };
        }

        GameEntity? Make(int classId) => classId > 0 ? Add(game, classId, character.Pos, character.Rot) : null;
    }

    /// <summary>Adds an action that is already running when the match is shown.</summary>
    void AddRunningAction(GameEntity entity, ActionEntity action)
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
        if (entity is WeaponEntity weapon) weapon.Refill();
        if (entity is CharacterEntity or FixtureEntity) entity.Health = CharacterEntity.FullHp;
        return entity;
    }
}
