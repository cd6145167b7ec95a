/*
 * Stands in for the game world, so that tests can check what the model asks of it. The world and
 * its objects append short texts to one shared Calls list, which keeps the order of calls across
 * objects, and TakeCalls hands over the texts gathered since the last take. Grass is handled
 * differently: TestGrass and the Grass field of TestObject keep just their latest state and record
 * nothing.
 */
using System.Numerics;
using Common;

namespace WireTests.Model;

/// <summary>A world that records the calls that it receives.</summary>
sealed class RecordingWorld : IWorld
{
    public readonly List<string> Calls = [];
    public readonly Dictionary<int, TestObject> Objects = [];
    public readonly Dictionary<int, TestGrass> Terrain = [];
    public GameResult? Result;

    public IEnumerable<int> ObjectIds => Objects.Keys;
    public CharacterEntity? MainCharacterEntity { get; set; }
    public CharacterEntity? MainObserveCharacterEntity { get; set; }
    public int Faction { get; set; }

    /// <summary>
    /// Records no call and replaces an existing object with the same id, so a test can set up
    /// objects without disturbing Calls.
    /// </summary>
    public TestObject AddObject(int id, int classId) => Objects[id] = new TestObject(this, id, classId);

    public string[] TakeCalls()
    {
        // The copy must be made before Clear, or the caller would get an empty list.
        string[] calls = [.. Calls];
        Calls.Clear();
        return calls;
    }

    public IWorldObject? GetObject(int entityId) => Objects.GetValueOrDefault(entityId);

    public IWorldObject? InstantiateGameObject(GameEntity entity)
    {
        Calls.Add($"make {entity.Id}");
        // Entity and object are linked both ways, so that later texts such as "worn by 1" can name
        // the entity behind an object.
        var made = AddObject(entity.Id, entity.Info.ClassId);
        (made.Entity, entity.WorldObject) = (entity, made);
        return made;
    }

    public void DestroyGameObject(int entityId, bool immediate)
    {
        // The call is recorded even if no object has this id. The immediate flag is not recorded.
        Calls.Add($"destroy {entityId}");
        Objects.Remove(entityId);
    }

    public void LoadCharacter(int classId) => Calls.Add($"load {classId}");

    public ITerrainObject? InstantiateGridTerrainObject(int grid, int classId)
    {
        Calls.Add($"lay {classId}");
        // A grid that already has grass gets the same object back, with its Faded flag, position
        // and state. That lets a test follow one cell through burning and regrowth.
        if (!Terrain.TryGetValue(grid, out var grass)) Terrain[grid] = grass = new TestGrass();
        return grass;
    }

    /// <summary>
    /// The grass stays in Terrain, so its last state can still be read after the call.
    /// </summary>
    public void DestroyGridTerrainObject(int grid) => Calls.Add("clear");

    public void GameComplete(GameResult result) => Result = result;
}

sealed class TestObject(RecordingWorld world, int id, int classId) : IWorldObject
{
    public GrassState Grass = GrassState.Show;

    public int ClassId => classId;
    public GameEntity? Entity { get; set; }
    /// <summary>
    /// When set, the recording methods throw. SetRotation and SetGrassState do not go through
    /// Record and keep working.
    /// </summary>
    public bool Fails { get; set; }

    public void DoStart() => Record("start");
    public void SetPosition(Vector3 position) => Record($"stand at {position.X}");
    public void SetRotation(Quaternion rotation) { }
    public void RefreshActions(ActionHandler? handler) => Record($"do {handler?.Actions.Count ?? 0} actions");
    public void DoAction(ActionEntity action) => Record($"do {action.ActionType}");
    public void DoApply() => Record("apply");
    public void SetGrassState(GrassState state) => Grass = state;
    public void SetScale(float scale) => Record($"scale {scale}");
    /// <summary>
    /// A null character, or one without an entity, leaves the text ending after "by ".
    /// </summary>
    public void DoWear(IWorldObject? character) => Record($"worn by {(character as TestObject)?.Entity?.Id}");
    public void ShowGoods() => Record("show goods");
    public void SetSource(IWorldObject? source) => Record($"cast by {(source as TestObject)?.Entity?.Id}");

    void Record(string what)
    {
        // Added before the throw, so a failing call still appears in Calls.
        world.Calls.Add($"{id}: {what}");
        if (Fails) throw new InvalidOperationException($"{id} fails");
    }
}

sealed class TestGrass : IGrassObject
{
    public bool Faded;
    public Vector3 Position;

    public GridGrassState State { get; private set; }

    public void SetPosition(Vector3 position) => Position = position;
    public void Fade() => Faded = true;
    public void Show() => Faded = false;
    public void Fire() => State = GridGrassState.Ash;
    /// <summary>
    /// Leaves State as it is, in contrast to GrowImmediately, so a test can tell the two apart.
    /// </summary>
    public void Grow() { }
    public void GrowImmediately() => State = GridGrassState.Grass;
}
