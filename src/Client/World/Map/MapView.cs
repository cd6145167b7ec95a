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
    const int Square = 8;

    public const float WaterHeight = -0.22f;

    /// <summary>How far from the map one sees water.</summary>
    const float SeaSize = 45;

    const int Hole = 9;

    /// <summary>So many cells beyond the map there is something to see.</summary>
    const int Outside = 9;

    static readonly string[] afloat = ["Map/duck_family", "Map/buoy", "Map/boat", "Map/float_duck", "Map/lily"];

    static MapView? instance;

    IWalkable? ground;
    GameMap map;
    Surface[,] surfaces;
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
            if (!piece.IsFloor) Stand("Map/" + Variant(piece), piece.Pos, 0);
        LayFloor();
        LaySurroundings();
        LayCells();
        LayWater();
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
        if (instance is not { map: var map } || map.At(place) == null) return laid ?? Surface.Sand;
        var floor = instance.surfaces[GameMap.Cell(place.X) - map.MinX, GameMap.Cell(place.Z) - map.MinZ];
        // What is spilt on a floor has no depth.
        return laid == Surface.Water && floor != null ? Surface.Puddle
            : laid == Surface.TallGrass ? Surface.OfTall(map.Tall)
            : laid ?? floor ?? Surface.DeepWater;
    }

    /// <summary>Somebody has put a flower pot on some walls.</summary>
    static string Variant(MapPiece piece) =>
        piece.Model == "wall" && Lot((int)piece.Pos.X, (int)piece.Pos.Z) % 6 == 0 ? "wall_post" : piece.Model;

    void LayFloor()
    {
        surfaces = new Surface[map.Width, map.Depth];
        foreach (var piece in map.Pieces)
            if (piece.IsFloor) surfaces[GameMap.Cell(piece.Pos.X) - map.MinX, GameMap.Cell(piece.Pos.Z) - map.MinZ] = Surface.OfFloor(piece.Model);
        Join("Floor", map.Pieces.Where(piece => piece.IsFloor)
            .Select(piece => new LaidPiece(piece.Model, Matrix4x4.CreateTranslation(piece.Pos), middle => IsBetweenFloors(piece.Pos, middle - piece.Pos))));
    }

    /// <summary>Lays what has the same material and shades no floor, a mesh for each square.</summary>
    void Join(string material, IEnumerable<LaidPiece> pieces)
    {
        foreach (var square in pieces.GroupBy(piece => ((int)MathF.Floor(piece.Place.M41 / Square), (int)MathF.Floor(piece.Place.M43 / Square))))
        {
            var joined = new MeshJoiner();
            foreach (var (name, place, isHidden) in square)
                if (Resources.Find<ModelData>("Map/" + name) is { } model) joined.Add(model, place, isHidden);
            if (joined.Make(material) is { } mesh) Show(mesh, Resources.Find<Material>(material)!).CastsShadow = false;
        }
    }

    /// <summary>Whether a place of a floor's piece is a side that touches its neighbour's.</summary>
    bool IsBetweenFloors(Vector3 piece, Vector3 place)
    {
        const float Side = 0.4999f;
        var (i, j) = (MathF.Abs(place.X) > Side ? MathF.Sign(place.X) : 0, MathF.Abs(place.Z) > Side ? MathF.Sign(place.Z) : 0);
        var (x, z) = (GameMap.Cell(piece.X), GameMap.Cell(piece.Z));
        return (i, j) != (0, 0) && Liquid(x, z) == LiquidCell.Land && Liquid(x + i, z + j) == LiquidCell.Land;
    }

    /// <summary>What the cells of the terrain hold, and what grows beside the ways.</summary>
    void LayCells()
    {
        for (var x = map.MinX; x < map.MinX + map.Width; x++)
            for (var z = map.MinZ; z < map.MinZ + map.Depth; z++)
            {
                var (sign, place, lot) = (map[x, z]!, new Vector3(x, 0, z), Lot(x, z));
                // Where a match is played, the grass stands on the cells of its terrain: it burns and grows back.
                if (sign.IsTall)
                {
                    if (MeManager.MainGame?.GridTerrain == null) Stand("Map/" + map.Tall, place, lot % 4 * 90);
                }
                else if (sign.Terrain == Hole) Stand("Map/hole", place with { Y = -LiquidMap.PitDepth }, 0);
                else if (Liquid(x, z) == LiquidCell.Water)
                {
                    if (lot % 17 == 0 && IsInWater(x, z) && IsFree(place) && !(HasRoom && map.IsOutside(x, z))) Stand("Map/lily", place with { Y = WaterHeight + 0.01f }, lot);
                }
                else if (sign is { Ground: [var floor, ..], Shape: MapShape.None, Entity: [], Start: null, Spawn: [] } && floor.StartsWith("lawn", StringComparison.Ordinal))
                {
                    if (lot % 9 == 0) Stand("Map/grass_low", place, lot);
                    else if (lot % 14 == 1) Stand("Map/flowers", place, lot);
                    else if (lot % 41 == 3) Stand("Map/mushroom", place, lot);
                }
            }
    }

    /// <summary>There is something to see wherever the player looks over the edge.</summary>
    void LaySurroundings()
    {
        Join("Toy", MapEdge.Of(map));
        if (HasRoom)
        {
            Join("Toy", new MapRoom(map).Pieces());
            return;
        }
        banks = Sandbanks.Along(map, (x, z) => Liquid(x, z) == LiquidCell.Water);
        foreach (var bank in banks) Stand(bank.Model, bank.Place, 0);
        Stand("Map/lighthouse", new(map.MinX - 3, WaterHeight, map.MinZ + map.Depth + 2), 0);
        for (var x = map.MinX - Outside; x < map.MinX + map.Width + Outside; x++)
            for (var z = map.MinZ - Outside; z < map.MinZ + map.Depth + Outside; z++)
            {
                var (lot, place) = (Lot(x, z), new Vector3(x, WaterHeight, z));
                if (lot % 13 != 0 || x >= map.MinX && x < map.MinX + map.Width && z >= map.MinZ && z < map.MinZ + map.Depth || !IsFree(place)) continue;
                Stand(afloat[lot / 13 % afloat.Length], place, lot).Add<Bobbing>().myTurn = 4;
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
    public static int Lot(int x, int z) => (int)(((uint)x * 73856093 ^ (uint)z * 19349663) % 997);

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

    void LayWater()
    {
        LiquidCell At(int column, int row) => Liquid(map.MinX + column, map.MinZ + row);
        float TopAt(int column, int row) => IsInPond(map.MinX + column, map.MinZ + row) ? WaterHeight : 0;
        var picture = LiquidMap.Make(map.Width, map.Depth, At, [.. banks.Select(bank => new Vector3(bank.Place.X - map.Min.X, bank.Place.Z - map.Min.Z, bank.Radius - .08f))]);
        Surface("Game/Sea", LiquidMap.Sea(map.Width, map.Depth, map.Min.X, map.Min.Z, WaterHeight, HasRoom ? 0 : SeaSize, At));
        if (LiquidMap.Pits(map.Width, map.Depth, map.Min.X, map.Min.Z, At, TopAt) is { Indices.Length: > 0 } pits) Show(pits, Material.Plain).CastsShadow = false;
        Surface("Game/Rims", LiquidMap.Rims(map.Width, map.Depth, map.Min.X, map.Min.Z, At, TopAt));
        new SceneObject("Puddles", Obj).Add<PuddleView>().Show(map);

        void Surface(string shader, Mesh mesh)
        {
            if (mesh.Indices.Length == 0) return;
            var material = new Material(shader) { MainTexture = picture };
            material.SetVector("_MapRect", LiquidMap.RectOf(picture, Obj.Position.X + map.Min.X, Obj.Position.Z + map.Min.Z));
            Show(mesh, material);
        }
    }

    MeshRenderer Show(Mesh mesh, Material material)
    {
        var renderer = new SceneObject(mesh.Name, Obj).Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [material]);
        return renderer;
    }

    SceneObject Stand(string model, Vector3 place, float yaw)
    {
        var obj = new SceneObject(model, Obj) { LocalPosition = place, LocalAngles = new(0, yaw, 0) };
        var look = obj.Add<Model>();
        // What floats or gapes has nothing below it to shade, and small green hardly does.
        look.Shadow = place.Y >= 0 && model is not ("Map/hole" or "Map/grass_low" or "Map/flowers");
        look.Show(Resources.Find<ModelData>(model));
        if (model == "Map/lamp") obj.Add<Lamp>();
        if (place.Y >= 0 && obj.GetAllBelow<MeshRenderer>().Exists(renderer => renderer.WorldBounds.Max.Y > SeeThrough.Tall)) obj.Add<SeeThrough>();
        return obj;
    }

    void AddWall(ScenePhyInfo wall)
    {
        var (size, top) = wall.PhyInfo switch
        {
            PhyRectInfo box => (new Vector2(box.Hx, box.Hy) * 2, box.Top),
            PhyCircleInfo circle => (new Vector2(circle.Radius * 2), circle.Top),
            _ => (Vector2.Zero, 0),
        };
        var obj = new SceneObject("Wall", Obj) { LocalPosition = wall.Pos, Layer = wall.PhyInfo?.Group == ColliderGroup.LowWall ? "LowWall" : "Default" };
        var collider = obj.Add<BoxCollider>();
        (collider.Size, collider.Centre) = (new(size.X, top, size.Y), new(0, top / 2, 0));
    }
}
