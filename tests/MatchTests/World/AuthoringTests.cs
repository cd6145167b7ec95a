using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>What those use who make maps and windows.</summary>
public class AuthoringTests : MatchTest
{
    [Fact]
    public void Painting_a_map_changes_its_ground_and_tells_its_grid()
    {
        var texts = new List<string>();
        var painter = Open("SunnySquare", texts);
        var plane = painter.myPlane;
        var before = new EditableMap("SunnySquare").Grid.Split('\n');
        painter.mySigns.FindAllInChildren<Toggle>().Single(sign => sign.Obj.Find("Word")!.Get<Text>()!.Content == "wall").IsOn = true;

        // From the middle of the map, whose weapon place goes, one cell to the right.
        Press(plane, new(0, 0, 0));
        plane.Dragged(At(plane, new(1, 0, 0)));
        plane.PointerReleased(At(plane, new(1, 0, 0)));
        var rows = texts.Single().Split('\n');
        Assert.Equal([8], Enumerable.Range(0, before.Length).Where(row => rows[row] != before[row]));
        Assert.Equal(before[8][..13] + "##" + before[8][15..], rows[8]);
        Run(Frame);
        Assert.False(Navigation.Ground!.IsWalkable(new(1, 0, 0), uint.MaxValue));

        // Bare floor takes it away, as the cells around have it; a stroke that changes nothing tells nothing.
        painter.mySigns.FindAllInChildren<Toggle>()[0].IsOn = true;
        for (var i = 0; i < 2; i++)
        {
            Press(plane, new(1, 0, 0));
            plane.PointerReleased(At(plane, new(1, 0, 0)));
        }
        Assert.Equal(2, texts.Count);
        Assert.Equal(before[8][..13] + "#." + before[8][15..], texts[1].Split('\n')[8]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_sign_that_stands_for_four_cells_is_changed_by_each_of_them_and_can_be_taken_back()
    {
        var drawing = new EditableMap("Rug");
        var grid = drawing.Grid;
        var place = new Vector3(drawing.Map.MinX + 4, 0, drawing.Map.MinZ + 5);
        Assert.Equal(2, drawing.Map.Size);
        Assert.True(drawing.SetSymbol(place, 'T'));
        Assert.False(drawing.SetSymbol(place + new Vector3(1, 0, -1), 'T'));
        Assert.False(drawing.SetSymbol(new(1000, 0, 0), 'T'));
        Assert.True(drawing.Redraw());
        Assert.False(drawing.Redraw());
        Assert.Equal('T', drawing.Map.TileAt(place)!.Sign);
        Assert.True(drawing.Undo());
        Assert.Equal((grid, false), (drawing.Grid, drawing.Undo()));
    }

    /// <summary>A field of 12 by 12 with a wall through its middle, and an area that leaves a cell free at each side.</summary>
    [Theory]
    [InlineData(1, false, 1)]
    [InlineData(1, true, 1)]
    [InlineData(0.25f, true, 0)]
    [InlineData(0, true, 1)]
    public void Places_are_scattered_clear_of_walls_and_of_each_other(float density, bool closeWall, int space)
    {
        var field = new SceneObject("Field").Add<AutoSpawnGroup>();
        (field.myWidth, field.myHeight) = (12, 12);
        var wall = new PhyRectInfo { Hx = 6, Hy = 0.5f };
        field.myPhyList = [new() { PhyInfo = wall, Pos = new(0, 0, 0.5f), Rot = Quaternion.Identity, Scale = Vector3.One }];
        var area = new SceneObject("Area", field.Obj).Add<AutoSpawnPos>();
        (area.myWidth, area.myHeight) = (10, 10);
        area.myMinSpace = space;
        area.myCloseWall = closeWall;
        area.myDensity = density;
        area.myPosPrefab = new SceneObject("Place");
        field.Generate();
        field.Generate();

        var places = area.Obj.Children.Select(place => place.Position).ToList();
        Assert.InRange(places.Count, density == 0 ? 0 : 1, density switch { 0 => 0, 1 => 9, _ => 60 });
        Assert.All(places.Index(), place => Assert.Equal($"Place_{place.Index}", area.Obj.Children[place.Index].Name));
        Assert.All(places, place => Assert.True(MathF.Abs(place.Z - 0.5f) > space + (closeWall ? 0.5f : 1.5f)));
        foreach (var (i, place) in places.Index()) Assert.All(places.Take(i), other => Assert.True(Apart(place - other) > 2 * space));

        static float Apart(Vector3 way) => MathF.Max(MathF.Abs(way.X), MathF.Abs(way.Z));
    }

    [Fact]
    public void A_toy_walks_over_the_map_that_is_being_made_and_stops_at_its_walls()
    {
        var painter = Open("SunnySquare", []);
        painter.myWalkBtn.Click();
        Run(Frame);
        var toy = painter.myWalker.myCharacter.Obj;
        var start = toy.Position;
        Input.Push(new() { Kind = InputKind.KeyDown, Key = Key.D });
        Run(0.5);
        Assert.InRange(toy.Position.X - start.X, 1.2f, 2);
        Assert.Equal(start.Z, toy.Position.Z, 0.01f);
        Run(10);
        Assert.True(Navigation.Ground!.IsWalkable(toy.Position, uint.MaxValue));
        Assert.Same(toy, FollowCameraController.Instance!.FollowObj);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Windows_lie_as_the_scenarios_of_the_window_manager_want_them()
    {
        Scenes.Load("WindowTest");
        Run(2.5);
        var report = Scenes.Find<TestUnitPopup>()!.myReport.Content;
        var lines = report.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        var seen = lines.Select(line => line.Split("   ")).Select(parts => parts.Length > 1 ? parts[1] : parts[0]);
        Assert.Equal([
            "TestPopup1", "w1,w2,w3_im,w4,w5", "w1,w2,w3_im", "w3_im,w4,w5", "w3_im,w5,w4", "w5,w4,w3_im",
            "TestPopupQeueue1", "w1", "2", "w5", "w2", "w4", "w3_im",
            "TestPopupQeueue2", "w1,w4", "w4", "3",
            "TestFullscreen", "w6_f,w4", "w1,w2,w4", "w6_f", "w2,w4", "w6_f", "w1", "w7_f"], seen);
        Assert.True(TestUnitPopup.CheckChildOrder(" w7_f "));
        Assert.Empty(Errors);
    }

    MapPainter Open(string map, List<string> texts)
    {
        var painter = Templates.Copy("Scene/MapPaint", place: board => board.Get<MapPainter>()!.myMapName = map)!.Get<MapPainter>()!;
        painter.OnTextExported += texts.Add;
        Run(2 * Frame);
        return painter;
    }

    static PointerEvent At(GridTerrainTouchPlane plane, Vector3 place)
    {
        var point = plane.myCamera.ToScreen(place);
        return new() { Position = new(point.X, point.Y) };
    }

    static void Press(GridTerrainTouchPlane plane, Vector3 place) => plane.PointerPressed(At(plane, place));
}
