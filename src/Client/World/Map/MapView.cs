using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Draws the map of the match as its grid says, gives the engine its solid shapes and its ground to walk on, and lays the sea round it.
/// Flowers, tufts and lilies grow where nothing else is.
/// </summary>
public sealed class MapView : Component
{
    /// <summary>The floor is drawn in squares of so many cells, of which the camera sees only a few.</summary>
    const int ChunkSize = 8;

    public const float WaterHeight = -0.22f;

    /// <summary>How far from the map one sees water.</summary>
    const float SeaSize = 45;

    const int Hole = 9;

    /// <summary>So many cells beyond the map there is something to see.</summary>
    const int SurroundingsMargin = 9;

    static readonly string[] afloat = ["Map/duck_family", "Map/buoy", "Map/boat", "Map/float_duck", "Map/lily"];

    static MapView? instance;

    IWalkable? ground;
    GameMap map;

    /// <summary>Those of the floors, cell by cell; none where there is no floor.</summary>
    Surface?[,] surfaces;
    List<Sandbank> banks = [];

    /// <summary>The map to show, by itself or by its name; without one it is that of the match.</summary>
    public GameMap? myMap { get; set; }
    public string myMapName = "";

    protected override void WhenCreated()
    {
        map = myMap ?? (myMapName != "" ? GameMap.Load(myMapName) : MeManager.MainGame?.Info.Map!);
        if (map == null) return;
        instance = this;
        Navigation.Ground = ground = new MapGround(map);
        // What lies on the floor comes before it: what it covers then costs nothing.
        foreach (var piece in map.Pieces)
            if (!piece.IsFloor) AddModel("Map/" + Variant(piece), piece.Pos, 0);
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

    /// <summary>Whether the map stands in a room, not in the sea.</summary>
    bool HasRoom => map.Surroundings.Room.Length > 0;

    /// <summary>What somebody walks on who is at a place.</summary>
    public static Surface SurfaceAt(Vector3 place)
    {
        var laid = MeManager.MainGame?.GridTerrain is { } terrain ? Surface.Of(terrain.GetTerrainType(place)) : null;
        if (instance?.map.TileAt(place) == null) return laid ?? Surface.Sand;
        var floor = instance.FloorAt(place);
        // What is spilt on a floor has no depth.
        if (laid == Surface.Water && floor != null) return Surface.Puddle;
        if (laid == Surface.TallGrass) return Surface.OfTall(instance.map.TallGrassModel);
        return laid ?? floor ?? Surface.DeepWater;
    }

    ref Surface? FloorAt(Vector3 place) => ref surfaces[GameMap.ToCell(place.X) - map.MinX, GameMap.ToCell(place.Z) - map.MinZ];

    /// <summary>Somebody has put a flower pot on some walls.</summary>
    static string Variant(MapPiece piece) =>
        piece.Model == "wall" && CellHash((int)piece.Pos.X, (int)piece.Pos.Z) % 6 == 0 ? "wall_post" : piece.Model;

    void BuildFloor()
    {
        surfaces = new Surface?[map.Width, map.Depth];
        var floors = map.Pieces.Where(piece => piece.IsFloor).ToList();
        foreach (var piece in floors) FloorAt(piece.Pos) = Surface.OfFloor(piece.Model);
        Join("Floor", floors.Select(ToPlacedModel));

        PlacedModel ToPlacedModel(MapPiece piece) =>
            new(piece.Model, Matrix4x4.CreateTranslation(piece.Pos), middle => IsBetweenFloors(piece.Pos, middle - piece.Pos));
    }

    /// <summary>Lays what has the same material and shades no floor, a mesh for each square.</summary>
    void Join(string material, IEnumerable<PlacedModel> pieces)
    {
        foreach (var square in pieces.GroupBy(GetChunk))
        {
            var joined = new MeshJoiner();
            foreach (var (name, place, isHidden) in square)
                if (Resources.Find<ModelData>("Map/" + name) is { } model) joined.Add(model, place, isHidden);
            if (joined.Build(material) is { } mesh) Show(mesh, Resources.Find<Material>(material)!).CastsShadow = false;
        }

        static (int, int) GetChunk(PlacedModel piece)
        {
            var place = piece.Place.Translation / ChunkSize;
            return ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Z));
        }
    }

    /// <summary>Whether a place of a floor's piece is a side that touches its neighbour's.</summary>
    bool IsBetweenFloors(Vector3 piece, Vector3 place)
    {
        var (i, j) = (Side(place.X), Side(place.Z));
        if (i == 0 && j == 0) return false;
        var (x, z) = (GameMap.ToCell(piece.X), GameMap.ToCell(piece.Z));
        return Liquid(x, z) == LiquidCell.Land && Liquid(x + i, z + j) == LiquidCell.Land;

        // 0 for what isn't at either side.
        static int Side(float place) => MathF.Abs(place) > 0.4999f ? MathF.Sign(place) : 0;
    }

    /// <summary>What the cells of the terrain hold, and what grows beside the ways.</summary>
    void BuildCells()
    {
        foreach (var (x, z) in map.Cells())
        {
            var sign = map[x, z]!;
            var place = new Vector3(x, 0, z);
            if (sign.IsTallGrass) GrowTall(place, CellHash(x, z));
            else if (sign.Terrain == Hole) AddModel("Map/hole", place with { Y = -LiquidMap.PitDepth }, 0);
            else if (Liquid(x, z) == LiquidCell.Water) GrowLily(x, z);
            else if (IsBareLawn(sign)) GrowFlowers(place, CellHash(x, z));
        }
    }

    /// <summary>Where a match is played, the grass stands on the cells of its terrain: it burns and grows back.</summary>
    void GrowTall(Vector3 place, int lot)
    {
        if (MeManager.MainGame?.GridTerrain == null) AddModel("Map/" + map.TallGrassModel, place, lot % 4 * 90);
    }

    void GrowLily(int x, int z)
    {
        var lot = CellHash(x, z);
        var place = new Vector3(x, 0, z);
        if (lot % 17 != 0 || !IsInWater(x, z) || !IsFree(place)) return;
        // Beyond the edge of a map in a room there is no water.
        if (!HasRoom || !map.IsOutside(x, z)) AddModel("Map/lily", place with { Y = WaterHeight + 0.01f }, lot);
    }

    void GrowFlowers(Vector3 place, int lot)
    {
        if (lot % 9 == 0) AddModel("Map/grass_low", place, lot);
        else if (lot % 14 == 1) AddModel("Map/flowers", place, lot);
        else if (lot % 41 == 3) AddModel("Map/mushroom", place, lot);
    }

    /// <summary>Whether nothing but grass is drawn on a cell.</summary>
    static bool IsBareLawn(MapTile sign)
    {
        if (sign is not { Ground: [var floor, ..], Shape: MapShape.None, Entity: [], Start: null, Spawn: [] }) return false;
        return floor.StartsWith("lawn", StringComparison.Ordinal);
    }

    /// <summary>There is something to see wherever the player looks over the edge.</summary>
    void BuildSurroundings()
    {
        Join("Toy", MapEdge.GetPieces(map));
        if (HasRoom)
        {
            Join("Toy", new MapRoom(map).Pieces());
            return;
        }
        banks = Sandbanks.PlaceAlongShore(map, (x, z) => Liquid(x, z) == LiquidCell.Water);
        foreach (var bank in banks) AddModel(bank.Model, bank.Place, 0);
        AddModel("Map/lighthouse", new(map.MinX - 3, WaterHeight, map.MinZ + map.Depth + 2), 0);
        foreach (var (x, z) in map.Cells(beyond: SurroundingsMargin))
        {
            var lot = CellHash(x, z);
            var place = new Vector3(x, WaterHeight, z);
            var isOnMap = map[x, z] != null;
            if (lot % 13 != 0 || isOnMap || !IsFree(place)) continue;
            AddModel(afloat[lot / 13 % afloat.Length], place, lot).Add<Bobbing>().myTurn = 4;
        }
    }

    bool IsFree(Vector3 place) => !banks.Exists(bank => Vector3.Distance(bank.Place, place) < bank.Radius + 1);

    /// <summary>Whether only water lies around, so that a lily has room.</summary>
    bool IsInWater(int x, int z)
    {
        for (var i = x - 1; i <= x + 1; i++)
            for (var j = z - 1; j <= z + 1; j++)
                if (map[i, j] is not (null or { Ground: [], Terrain: not Hole })) return false;
        return true;
    }

    /// <summary>A number that looks like chance and is the same for all who see the map.</summary>
    public static int CellHash(int x, int z) => (int)(((uint)x * 73856093 ^ (uint)z * 19349663) % 997);

    LiquidCell Liquid(int x, int z) => map[x, z] switch
    {
        null => LiquidCell.Water,
        { Terrain: Hole } => LiquidCell.Hole,
        { Ground: [] } => LiquidCell.Water,
        // Through the gaps of a bridge one sees the water.
        { Ground: ["plank"] } => LiquidCell.Water,
        _ => LiquidCell.Land,
    };

    /// <summary>Whether water runs into a hole from all sides.</summary>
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
        var islands = banks.Select(bank => new Vector3(bank.Place.X - left, bank.Place.Z - near, bank.Radius - 0.08f));
        var picture = LiquidMap.CreateTexture(width, depth, At, [.. islands]);
        AddSurface("Game/Sea", LiquidMap.CreateSea(width, depth, left, near, WaterHeight, HasRoom ? 0 : SeaSize, At));
        var pits = LiquidMap.CreatePits(width, depth, left, near, At, TopAt);
        if (pits.Indices.Length > 0) Show(pits, Material.Default).CastsShadow = false;
        AddSurface("Game/Rims", LiquidMap.CreateRims(width, depth, left, near, At, TopAt));
        new SceneObject("Puddles", Obj).Add<PuddleView>().Show(map);

        LiquidCell At(int column, int row) => Liquid(map.MinX + column, map.MinZ + row);
        float TopAt(int column, int row) => IsInPond(map.MinX + column, map.MinZ + row) ? WaterHeight : 0;

        void AddSurface(string shader, Mesh mesh)
        {
            if (mesh.Indices.Length == 0) return;
            var material = new Material(shader) { MainTexture = picture };
            material.SetVector("_MapRect", LiquidMap.RectOf(picture, Obj.Position.X + left, Obj.Position.Z + near));
            Show(mesh, material);
        }
    }

    MeshRenderer Show(Mesh mesh, Material material)
    {
        var renderer = new SceneObject(mesh.Name, Obj).Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);
        return renderer;
    }

    SceneObject AddModel(string model, Vector3 place, float yaw)
    {
        var obj = new SceneObject(model, Obj) { LocalPosition = place, LocalAngles = new(0, yaw, 0) };
        var look = obj.Add<Model>();
        // What floats or gapes has nothing below it to shade, and small green hardly does.
        look.Shadow = place.Y >= 0 && model is not ("Map/hole" or "Map/grass_low" or "Map/flowers");
        look.Show(Resources.Find<ModelData>(model));
        if (model == "Map/lamp") obj.Add<Lamp>();
        if (place.Y >= 0 && IsTall(obj)) obj.Add<SeeThrough>();
        return obj;
    }

    static bool IsTall(SceneObject obj) => obj.FindAllInChildren<MeshRenderer>().Exists(renderer => renderer.WorldBounds.Max.Y > SeeThrough.MinHeight);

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
