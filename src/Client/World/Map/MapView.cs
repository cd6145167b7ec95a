using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Builds the scene of a map from its grid: the models, the colliders, the walkable ground, and the sea or the room around the map.
/// Flowers, grass and lilies grow on empty cells.
/// </summary>
public sealed class MapView : Component
{
    /// <summary>The floor is divided into squares of this many cells, of which the camera sees only a few.</summary>
    const int ChunkSize = 8;

    public const float WaterHeight = -0.22f;

    /// <summary>The distance from the map up to which water is visible.</summary>
    const float SeaSize = 45;

    const int Hole = 9;

    /// <summary>The number of cells beyond the map in which scenery is placed.</summary>
    const int SurroundingsMargin = 9;

    static readonly string[] floatingModels = ["Map/duck_family", "Map/buoy", "Map/boat", "Map/float_duck", "Map/lily"];

    static MapView? instance;

    IWalkable? ground;
    GameMap map;

    /// <summary>The surface of each cell, or null where there is no floor.</summary>
    Surface?[,] surfaces;
    List<Sandbank> banks = [];
    readonly List<(MapPiece Piece, Model Model)> startCircles = [];

    /// <summary>The map to show. If null, the map is chosen by <see cref="myMapName"/>.</summary>
    public GameMap? myMap { get; set; }

    /// <summary>The name of the map to show. If empty, the map of the match is shown.</summary>
    public string myMapName = "";

    protected override void WhenCreated()
    {
        map = myMap ?? (myMapName != "" ? GameMap.Load(myMapName) : MeManager.MainGame?.Info.Map!);
        if (map == null) return;
        instance = this;
        Navigation.Ground = ground = new MapGround(map);
        // Objects on the floor are added before the floor, because the parts that they cover then cost nothing to draw.
        foreach (var piece in map.Pieces)
        {
            if (piece.IsFloor) continue;
            var obj = AddModel(GetModelName(piece), piece.Pos, 0);
            if (StartCircle.IsOn(map.TileAt(piece.Pos))) startCircles.Add((piece, obj.Get<Model>()!));
        }
        if (MeManager.MainGame is GameTeamC4 game) this.Listen(game, nameof(game.OnExchangeRole), UpdateStartCircles);
        BuildFloor();
        BuildSurroundings();
        BuildCells();
        BuildWater();
        foreach (var wall in map.Walls) AddWall(wall);
    }

    protected override void WhenDestroyed()
    {
        if (Navigation.Ground == ground) Navigation.Ground = null;
        if (instance == this) instance = null;
    }

    /// <summary>Whether the map is in a room instead of the sea.</summary>
    bool HasRoom => map.Surroundings.Room.Length > 0;

    /// <summary>Returns the surface on which a character at a position walks.</summary>
    public static Surface SurfaceAt(Vector3 position)
    {
        var terrainSurface = MeManager.MainGame?.GridTerrain is { } terrain ? Surface.FromTerrain(terrain.GetTerrainType(position)) : null;
        if (instance?.map.TileAt(position) == null) return terrainSurface ?? Surface.Sand;
        var floor = instance.FloorAt(position);
        // Water that is spilt on a floor is only a puddle.
        if (terrainSurface == Surface.Water && floor != null) return Surface.Puddle;
        if (terrainSurface == Surface.TallGrass) return Surface.FromTallGrass(instance.map.TallGrassModel);
        return terrainSurface ?? floor ?? Surface.DeepWater;
    }

    /// <summary>Returns the height of the floor or the water at a position, or null if there is a hole.</summary>
    public static float? GetHeight(Vector3 position)
    {
        if (instance?.map.TileAt(position)?.Terrain == Hole) return null;
        return SurfaceAt(position).Depth > 0 ? WaterHeight : 0;
    }

    ref Surface? FloorAt(Vector3 position) => ref surfaces[GameMap.ToCell(position.X) - map.MinX, GameMap.ToCell(position.Z) - map.MinZ];

    /// <summary>Returns the model for a piece. Some walls get a flower pot, and start circles have the colours of the player's view.</summary>
    string GetModelName(MapPiece piece)
    {
        if (piece.Model == "wall" && CellHash((int)piece.Pos.X, (int)piece.Pos.Z) % 6 == 0) return "Map/wall_post";
        return "Map/" + (map.TileAt(piece.Pos) is { } tile && StartCircle.IsOn(tile) ? StartCircle.GetModel(tile) : piece.Model);
    }

    void UpdateStartCircles()
    {
        foreach (var (piece, model) in startCircles) model.Show(Resources.Find<ModelData>(GetModelName(piece)));
    }

    void BuildFloor()
    {
        surfaces = new Surface?[map.Width, map.Depth];
        var floors = map.Pieces.Where(piece => piece.IsFloor).ToList();
        foreach (var piece in floors) FloorAt(piece.Pos) = Surface.FromFloor(piece.Model);
        AddMerged("Floor", floors.Select(ToPlacedModel));

        PlacedModel ToPlacedModel(MapPiece piece) =>
            new(piece.Model, Matrix4x4.CreateTranslation(piece.Pos), middle => IsBetweenFloors(piece.Pos, middle - piece.Pos));
    }

    /// <summary>Merges models that share a material and cast no shadow into one mesh for each square.</summary>
    void AddMerged(string material, IEnumerable<PlacedModel> pieces)
    {
        foreach (var chunk in pieces.GroupBy(GetChunk))
        {
            var joiner = new MeshJoiner();
            foreach (var (name, transform, isHidden) in chunk)
                if (Resources.Find<ModelData>("Map/" + name) is { } model) joiner.Add(model, transform, isHidden);
            if (joiner.Build(material) is { } mesh) Show(mesh, Resources.Find<Material>(material)!).CastsShadow = false;
        }

        static (int, int) GetChunk(PlacedModel piece)
        {
            var cell = piece.Transform.Translation / ChunkSize;
            return ((int)MathF.Floor(cell.X), (int)MathF.Floor(cell.Z));
        }
    }

    /// <summary>
    /// Returns whether a point of a floor piece is on a side that touches the neighbouring piece and is therefore hidden.
    /// </summary>
    bool IsBetweenFloors(Vector3 piece, Vector3 point)
    {
        var (i, j) = (GetSide(point.X), GetSide(point.Z));
        if (i == 0 && j == 0) return false;
        var (x, z) = (GameMap.ToCell(piece.X), GameMap.ToCell(piece.Z));
        return GetLiquid(x, z) == LiquidCell.Land && GetLiquid(x + i, z + j) == LiquidCell.Land;

        // 0 for a point that isn't on either side.
        static int GetSide(float offset) => MathF.Abs(offset) > 0.4999f ? MathF.Sign(offset) : 0;
    }

    /// <summary>Adds the models of special cells, and plants on empty ones.</summary>
    void BuildCells()
    {
        foreach (var (x, z) in map.GetCells())
        {
            var tile = map[x, z]!;
            var position = new Vector3(x, 0, z);
            if (tile.IsTallGrass) AddTallGrass(position, CellHash(x, z));
            else if (tile.Terrain == Hole) AddModel("Map/hole", position with { Y = -LiquidMap.PitDepth }, 0);
            else if (GetLiquid(x, z) == LiquidCell.Water) AddLily(x, z);
            else if (IsBareLawn(tile)) AddFlowers(position, CellHash(x, z));
        }
    }

    /// <summary>Adds tall grass, except in a match. There, the terrain shows the grass, because it can burn and grow back.</summary>
    void AddTallGrass(Vector3 position, int hash)
    {
        if (MeManager.MainGame?.GridTerrain == null) AddModel("Map/" + map.TallGrassModel, position, hash % 4 * 90);
    }

    void AddLily(int x, int z)
    {
        var hash = CellHash(x, z);
        var position = new Vector3(x, 0, z);
        if (hash % 17 != 0 || !IsInWater(x, z) || !IsFree(position)) return;
        // A map in a room has no water beyond its edge.
        if (!HasRoom || !map.IsOutside(x, z)) AddModel("Map/lily", position with { Y = WaterHeight + 0.01f }, hash);
    }

    void AddFlowers(Vector3 position, int hash)
    {
        if (hash % 9 == 0) AddModel("Map/grass_low", position, hash);
        else if (hash % 14 == 1) AddModel("Map/flowers", position, hash);
        else if (hash % 41 == 3) AddModel("Map/mushroom", position, hash);
    }

    /// <summary>Returns whether a cell shows nothing but lawn.</summary>
    static bool IsBareLawn(MapTile tile)
    {
        if (tile is not { Ground: [var floor, ..], Shape: MapShape.None, Entity: [], Start: null, Spawn: [] }) return false;
        return floor.StartsWith("lawn", StringComparison.Ordinal);
    }

    /// <summary>Adds scenery beyond the edge of the map.</summary>
    void BuildSurroundings()
    {
        AddMerged("Toy", MapEdge.GetPieces(map));
        if (HasRoom)
        {
            AddMerged("Toy", new MapRoom(map).GetPieces());
            return;
        }
        banks = Sandbanks.PlaceAlongShore(map, (x, z) => GetLiquid(x, z) == LiquidCell.Water && !IsBridge(map[x, z]));
        foreach (var bank in banks) AddModel(bank.Model, bank.Position, 0);
        AddModel("Map/lighthouse", new(map.MinX - 3, WaterHeight, map.MinZ + map.Depth + 2), 0);
        foreach (var (x, z) in map.GetCells(margin: SurroundingsMargin))
        {
            var hash = CellHash(x, z);
            var position = new Vector3(x, WaterHeight, z);
            var isOnMap = map[x, z] != null;
            if (hash % 13 != 0 || isOnMap || !IsFree(position)) continue;
            AddModel(floatingModels[hash / 13 % floatingModels.Length], position, hash).Add<Bobbing>().myTurn = 4;
        }
    }

    bool IsFree(Vector3 position) => !banks.Exists(bank => Vector3.Distance(bank.Position, position) < bank.Radius + 1);

    /// <summary>Returns whether a cell is surrounded by water, so that a lily has enough space.</summary>
    bool IsInWater(int x, int z)
    {
        for (var i = x - 1; i <= x + 1; i++)
            for (var j = z - 1; j <= z + 1; j++)
                if (map[i, j] is not (null or { Ground: [], Terrain: not Hole })) return false;
        return true;
    }

    /// <summary>Returns a pseudo-random number for a cell, which is the same for all players.</summary>
    public static int CellHash(int x, int z) => (int)(((uint)x * 73856093 ^ (uint)z * 19349663) % 997);

    LiquidCell GetLiquid(int x, int z) => map[x, z] switch
    {
        null => LiquidCell.Water,
        { Terrain: Hole } => LiquidCell.Hole,
        { Ground: [] } => LiquidCell.Water,
        // Water is visible through the gaps in a bridge.
        var tile when IsBridge(tile) => LiquidCell.Water,
        _ => LiquidCell.Land,
    };

    static bool IsBridge(MapTile? tile) => tile is { Ground: ["plank"] };

    /// <summary>Returns whether a hole is surrounded by water on all sides.</summary>
    bool IsInPond(int x, int z)
    {
        foreach (var (i, j) in ((int, int)[])[(0, 1), (1, 0), (0, -1), (-1, 0)])
            if (map[x + i, z + j] is not (null or { Ground: [] })) return false;
        return true;
    }

    void BuildWater()
    {
        int width = map.Width, depth = map.Depth;
        float left = map.Min.X, near = map.Min.Z;
        var islands = banks.Select(bank => new Vector3(bank.Position.X - left, bank.Position.Z - near, bank.Radius - 0.08f));
        var texture = LiquidMap.CreateTexture(width, depth, GetLiquidAt, [.. islands]);
        AddSurface("Game/Sea", LiquidMap.CreateSea(width, depth, left, near, WaterHeight, HasRoom ? 0 : SeaSize, GetLiquidAt));
        var pits = LiquidMap.CreatePits(width, depth, left, near, GetLiquidAt, GetTopAt);
        if (pits.Indices.Length > 0) Show(pits, Material.Default).CastsShadow = false;
        AddSurface("Game/Rims", LiquidMap.CreateRims(width, depth, left, near, GetLiquidAt, GetTopAt));
        new SceneObject("Puddles", Obj).Add<PuddleView>().Show(map);

        LiquidCell GetLiquidAt(int column, int row) => GetLiquid(map.MinX + column, map.MinZ + row);
        float GetTopAt(int column, int row) => IsInPond(map.MinX + column, map.MinZ + row) ? WaterHeight : 0;

        void AddSurface(string shader, Mesh mesh)
        {
            if (mesh.Indices.Length == 0) return;
            var material = new Material(shader) { MainTexture = texture };
            material.SetVector("_MapRect", LiquidMap.GetMapRect(texture, Obj.Position.X + left, Obj.Position.Z + near));
            Show(mesh, material);
        }
    }

    MeshRenderer Show(Mesh mesh, Material material)
    {
        var renderer = new SceneObject(mesh.Name, Obj).Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);
        return renderer;
    }

    SceneObject AddModel(string model, Vector3 position, float yaw)
    {
        var obj = new SceneObject(model, Obj) { LocalPosition = position, LocalAngles = new(0, yaw, 0) };
        var component = obj.Add<Model>();
        // Floating objects and holes have no floor below them that could be in their shadow, and small plants hardly cast one.
        component.Shadow = position.Y >= 0 && model is not ("Map/hole" or "Map/grass_low" or "Map/flowers");
        component.Show(Resources.Find<ModelData>(model));
        if (model == "Map/lamp") obj.Add<Lamp>();
        if (position.Y >= 0 && IsTall(obj)) obj.Add<SeeThrough>();
        return obj;
    }

    static bool IsTall(SceneObject obj) =>
        obj.FindAllInChildren<MeshRenderer>().Exists(renderer => renderer.WorldBounds.Max.Y > SeeThrough.MinHeight);

    void AddWall(ScenePhyInfo wall)
    {
        var (size, top) = wall.PhyInfo switch
        {
            PhyRectInfo box => (new Vector2(box.Hx, box.Hy) * 2, box.Top),
            PhyCircleInfo circle => (new Vector2(circle.Radius * 2), circle.Top),
            _ => (Vector2.Zero, 0),
        };
        var isLow = wall.PhyInfo?.Group == ColliderGroup.LowWall;
        var obj = new SceneObject("Wall", Obj) { LocalPosition = wall.Pos, Layer = isLow ? "LowWall" : "Default" };
        var collider = obj.Add<BoxCollider>();
        (collider.Size, collider.Centre) = (new(size.X, top, size.Y), new(0, top / 2, 0));
    }
}
