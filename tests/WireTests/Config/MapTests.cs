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
    public void The_middle_sign_lies_at_zero_with_x_to_the_right_and_z_up()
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
    public void The_floor_goes_on_under_things_and_the_sea_has_none()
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
    public void Walls_beside_each_other_are_one_box_and_a_border_stands_round_the_map()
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

    [Fact]
    public void One_swims_along_the_shore_and_in_ponds_but_not_out_to_sea()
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
        Assert.True(IsOn(0, 2));
        Assert.True(IsOn(-1, 0));
        Assert.True(IsOn(4, 0));
        Assert.False(IsOn(5, 0));
        Assert.False(IsOn(0, -5));
        // Nor does a leap lead out there, or over a wall to where nobody could follow.
        Assert.False(IsOn(10, 0));
        ground = new CollisionMap(Load("""
            outside ~~

            #####
            #...#
            #####
            """));
        Assert.True(IsOn(1, 0));
        Assert.False(IsOn(3, 0));
        Assert.False(IsOn(0, 2));
        Assert.InRange(ground.Free(new(3, 0, 0), 0.3f, uint.MaxValue, []).X, 0, 1.3f);

        bool IsOn(float x, float z) => ground.IsWalkable(new Vector3(x, 0, z), uint.MaxValue);
    }

    [Fact]
    public void Its_text_says_what_lies_round_a_map_beyond_the_water_in_which_one_swims()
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
    public void What_one_hides_in_is_grass_or_what_the_map_says_and_its_terrain_shows_it()
    {
        var lawn = Load("\" terrain=5\n\n\".");
        Assert.Equal("grass", lawn.TallGrassModel);
        var tub = Load("\" terrain=5 model=foam\n\n\".");
        Assert.Equal("foam", tub.TallGrassModel);
        Assert.DoesNotContain(tub.Pieces, piece => !piece.IsFloor);
    }

    [Fact]
    public void A_map_has_signs_of_its_own_and_touching_ones_can_be_one_thing()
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
    [InlineData("...\n.x.", "line 2: column 2: the sign x has no meaning")]
    [InlineData("...\n..", "line 2: column 3: the row has 2 signs, the first one 3")]
    [InlineData("x ground=a hight=1\nx", "line 1: column 12: there is no word \"hight\"")]
    [InlineData("x entity=a\nx", "line 1: column 3: ")]
    [InlineData("size 0\n...", "line 1: column 6: a sign stands for one cell or more")]
    [InlineData("// empty", "The map has no rows.")]
    public void A_mistake_is_told_with_its_place(string map, string problem) =>
        Assert.Contains(problem, Assert.Throws<ConfigException>(() => Load(map)).Message);

    /// <summary>Server and client count on it: nobody starts in a wall or in the water.</summary>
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
    public void Every_shipped_map_has_its_start_places(string name, int starts)
    {
        var map = GameMap.Load(name);
        Assert.Equal(starts, map.Starts.Count);
        Assert.All(map.Starts, start => Assert.True(map.TileAt(start.Pos) is { Terrain: 0, Shape: MapShape.None }));
    }

    /// <summary>A mode counts from the places of its map, and doesn't see what lies beside them.</summary>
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
