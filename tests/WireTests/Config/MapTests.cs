using System.Numerics;
using Common;

namespace WireTests.Config;

public class MapTests
{
    const string Legend = """
        // What most maps share.
        . ground=sand
        , ground=lawn_a,lawn_b
        ~ ground=none terrain=8
        # model=wall shape=box height=0.75
        T shape=circle radius=0.3 height=2 layer=LowWall
        1 start=0
        w entity=700,701
        """;

    static GameMap Load(string map)
    {
        using var config = new TestConfig("Map/list.txt", ("x/../legend.txt", Legend), ("x/../Test.txt", map));
        return GameMap.Load("Test");
    }

    [Fact]
    public void The_middle_symbol_lies_at_the_origin_with_x_to_the_right_and_z_up()
    {
        var map = Load("""
            ~w,
            .1,
            .w#
            """);
        Assert.Equal([new Vector3(0, 0, 1), new Vector3(0, 0, -1)], map.Entities.Select(entity => entity.Pos));
        Assert.Equal([700, 701], map.Entities.Select(entity => entity.ClassId));
        Assert.Equal(new MapStart(0, Vector3.Zero, Quaternion.Identity), Assert.Single(map.Starts));
        Assert.Equal(8, map[-1, 1]!.Terrain);
        Assert.False(map.IsOpen(1, -1));
        Assert.Null(map[2, 0]);
        Assert.Equal((new Vector3(-1.5f, 0, -1.5f), new Vector3(1.5f, 0, 1.5f)), (map.Min, map.Max));
    }

    [Fact]
    public void The_floor_continues_under_objects_and_the_sea_has_none()
    {
        var floor = Load("""
            ~.,,
            ~.1,
            ~.,,
            """).Pieces.Where(piece => piece.IsFloor).ToDictionary(piece => piece.Pos, piece => piece.Model);
        Assert.Equal(9, floor.Count);
        Assert.Equal("sand", floor[new Vector3(-1, 0, 0)]);
        Assert.NotEqual(floor[Vector3.Zero], floor[Vector3.UnitX]);
        Assert.StartsWith("lawn", floor[Vector3.Zero]);
    }

    [Fact]
    public void Adjacent_walls_form_one_box_and_a_border_surrounds_the_map()
    {
        var map = Load("""
            ##.
            ##T
            ..#
            """);
        var shapes = map.Walls.Select(wall => (wall.PhyInfo!.Group, wall.Pos, (wall.PhyInfo as PhyRectInfo)?.Hx)).ToList();
        Assert.Equal([
            (ColliderGroup.HighWall, new Vector3(1, 0, -1), 0.5f),
            (ColliderGroup.HighWall, new Vector3(-0.5f, 0, 0.5f), 1),
            (ColliderGroup.LowWall, new Vector3(1, 0, 0), null),
        ], shapes[..3]);
        Assert.Equal(4, shapes.Count(shape => shape.Group == ColliderGroup.Border));
    }

    /// <summary>Otherwise players would run into something invisible beside a tree.</summary>
    [Fact]
    public void A_round_obstacle_stands_where_its_model_is_even_if_a_symbol_covers_several_cells()
    {
        var map = Load("size 2\nP model=post shape=circle radius=0.3 height=2\n\n...\n.P.\n...");
        var model = Assert.Single(map.Pieces, piece => piece.Model == "post");
        Assert.Equal(model.Pos, Assert.Single(map.Walls, wall => wall.PhyInfo is PhyCircleInfo).Pos);
    }

    [Fact]
    public void Toys_can_swim_along_the_shore_and_in_ponds_but_not_out_to_sea()
    {
        var ground = new CollisionMap(Load("""
            outside ~~

            ~~~~~~~~~
            ~.......~
            ~.~~~...~
            ~.~~~...~
            ~.~~~...~
            ~.......~
            ~~~~~~~~~
            """));
        Assert.True(IsWalkable(0, 2));
        Assert.True(IsWalkable(-1, 0));
        Assert.True(IsWalkable(4, 0));
        Assert.False(IsWalkable(5, 0));
        Assert.False(IsWalkable(0, -5));
        // A leap can't lead out there either, nor over a wall to where nobody could follow.
        Assert.False(IsWalkable(10, 0));
        ground = new CollisionMap(Load("""
            outside ~~

            #####
            #...#
            #####
            """));
        Assert.True(IsWalkable(1, 0));
        Assert.False(IsWalkable(3, 0));
        Assert.False(IsWalkable(0, 2));
        Assert.InRange(ground.FindFreePosition(new(3, 0, 0), 0.3f, uint.MaxValue, []).X, 0, 1.3f);

        bool IsWalkable(float x, float z) => ground.IsWalkable(new Vector3(x, 0, z), uint.MaxValue);
    }

    [Fact]
    public void A_map_file_describes_what_surrounds_the_map_beyond_the_water_for_swimming()
    {
        var map = Load("""
            outside ~~
            edge fence
            room lawn_a,lawn_b

            ~~~~~
            ~...~
            ~~~~~
            """);
        Assert.Equal(["lawn_a", "lawn_b", "fence", "fence_side"], map.Surroundings.Models);
        Assert.Equal([false, false, true, true], new[] { 1, 2, 3, 9 }.Select(x => map.IsOutside(x, 0)));
    }

    [Fact]
    public void Tall_grass_uses_the_model_that_the_map_specifies_and_is_drawn_by_the_terrain()
    {
        var lawn = Load("\" terrain=5\n\n\".");
        Assert.Equal("grass", lawn.TallGrassModel);
        var tub = Load("\" terrain=5 model=foam\n\n\".");
        Assert.Equal("foam", tub.TallGrassModel);
        Assert.DoesNotContain(tub.Pieces, piece => !piece.IsFloor);
    }

    [Fact]
    public void A_map_can_define_its_own_symbols_and_join_adjacent_ones_to_one_object()
    {
        var map = Load("""
            size 2
            outside ~
            B entity=902 joined=true tag=box
            = entity=901 area=3,4

            .BB
            =.B
            """);
        Assert.Equal((10, 8), (map.Width, map.Depth));
        Assert.Equal(new Vector3(0.5f, 0, -0.5f), Assert.Single(map.Entities).Pos);
        Assert.Equal([new Vector3(0.5f, 0, -0.5f)], map.TaggedPositions["box"]);
        var block = Assert.Single(map.Blocks);
        Assert.Equal((901, 3), (block.ClassId, block.NavMask));
        Assert.Equal(3, map.GetNavArea(-3, -2));
        Assert.Equal(-1, map.GetNavArea(0, 0));
    }

    [Theory]
    [InlineData("...\n.x.", "line 2: column 2: the symbol x isn't defined here or in legend.txt")]
    [InlineData("...\n..", "line 2: column 3: the row has 2 symbols, but the first row has 3")]
    [InlineData("x ground=a hight=1\nx", "line 1: column 12: there is no option \"hight\"")]
    [InlineData("x entity=a\nx", "line 1: column 3: ")]
    [InlineData("size 0\n...", "line 1: column 6: the size must be at least 1")]
    [InlineData("// empty", "The map has no rows.")]
    public void A_mistake_is_reported_with_its_position(string map, string problem) =>
        Assert.Contains(problem, Assert.Throws<ConfigException>(() => Load(map)).Message);

    /// <summary>Server and client rely on this: no toy starts in a wall or in the water.</summary>
    [Theory]
    [InlineData("SunnySquare", 8)]
    [InlineData("SlipperyPier", 8)]
    [InlineData("StarFountain", 8)]
    [InlineData("Garden", 8)]
    [InlineData("Tin", 6)]
    [InlineData("BathHouse", 8)]
    [InlineData("River", 8)]
    [InlineData("ToyBox", 4)]
    [InlineData("Playroom", 1)]
    [InlineData("Nursery", 10)]
    [InlineData("Rug", 0)]
    public void Every_shipped_map_has_its_start_positions(string name, int starts)
    {
        var map = GameMap.Load(name);
        Assert.Equal(starts, map.Starts.Count);
        Assert.All(map.Starts, start => Assert.True(map.TileAt(start.Pos) is { Terrain: 0, Shape: MapShape.None }));
    }

    /// <summary>Modes give positions relative to tagged places of their map, so their authors don't see the terrain there.</summary>
    [Fact]
    public void Nothing_stands_in_deep_water_or_over_a_hole()
    {
        var modes = new GameManager();
        modes.Init();
        var things = from mode in modes.GameInfoDict.Values
                     from thing in mode.EntityList
                     select (mode.ClassId, Thing: thing.ClassId, thing.Pos, mode.Map!.TileAt(thing.Pos)!.Terrain);
        Assert.DoesNotContain(things, thing => thing.Terrain is 8 or 9);
    }
}
