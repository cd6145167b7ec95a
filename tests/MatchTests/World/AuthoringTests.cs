/*
 * Exercises the tools for editing maps and windows without a player: the map painter, the editable
 * grid behind a map, the scattering of spawn points, the choice of a mode by a scene and the
 * stacking of windows. Painter tests call Open, which loads the painter for a map and collects its
 * exports, and then send pointer events at map positions or keys. The grid is checked as text, one
 * line for each row, and the painted ground through Navigation.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Tools for people who make maps and windows.</summary>
public class AuthoringTests : MatchTest
{
    [Fact]
    public void Painting_a_map_changes_its_ground_and_exports_its_grid()
    {
        var texts = new List<string>();
        var painter = Open("SunnySquare", texts);
        var plane = painter.myPlane;
        var before = new EditableMap("SunnySquare").Grid.Split('\n');
        painter.mySigns.FindAllInChildren<Toggle>().Single(sign => sign.Obj.Find("Word")!.Get<Text>()!.Content == "wall").IsOn = true;

        // Paint walls over the centre of the map, which has a weapon spawn, and the cell to its right.
        Press(plane, new(0, 0, 0));
        // Pressing, dragging and releasing make one stroke, so a single text is exported for both
        // cells.
        plane.Dragged(PointerAt(plane, new(1, 0, 0)));
        plane.PointerReleased(PointerAt(plane, new(1, 0, 0)));
        var rows = texts.Single().Split('\n');
        Assert.Equal([8], Enumerable.Range(0, before.Length).Where(row => rows[row] != before[row]));
        // The centre of the map is column 13 of row 8 and the cell to its right is column 14.
        // Nothing else in the row may change, and the spawn gives way to the wall.
        Assert.Equal(before[8][..13] + "##" + before[8][15..], rows[8]);
        Run(Frame);
        Assert.False(Navigation.Ground!.IsWalkable(new(1, 0, 0), uint.MaxValue));

        // Painting bare floor removes the wall, with the kind of floor around it. A stroke that changes nothing exports nothing.
        painter.mySigns.FindAllInChildren<Toggle>()[0].IsOn = true;
        // The first stroke turns column 14 back into floor and exports the second text. The other
        // finds floor there already, so the count stays at 2.
        for (var i = 0; i < 2; i++)
        {
            Press(plane, new(1, 0, 0));
            plane.PointerReleased(PointerAt(plane, new(1, 0, 0)));
        }
        Assert.Equal(2, texts.Count);
        Assert.Equal(before[8][..13] + "#." + before[8][15..], texts[1].Split('\n')[8]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_symbol_that_covers_four_cells_can_be_changed_from_each_of_them_and_undone()
    {
        var drawing = new EditableMap("Rug");
        var grid = drawing.Grid;
        // With a size of 2, the tile at offset 4, 5 covers the offsets 4 to 5 on both axes. The
        // second call below hits its opposite corner at 5, 4, finds the same symbol and changes
        // nothing.
        var position = new Vector3(drawing.Map.MinX + 4, 0, drawing.Map.MinZ + 5);
        Assert.Equal(2, drawing.Map.Size);
        Assert.True(drawing.SetSymbol(position, 'T'));
        Assert.False(drawing.SetSymbol(position + new Vector3(1, 0, -1), 'T'));
        Assert.False(drawing.SetSymbol(new(1000, 0, 0), 'T'));
        // Reports whether there was anything to rebuild, so a second call without a change in
        // between returns false.
        Assert.True(drawing.Rebuild());
        Assert.False(drawing.Rebuild());
        Assert.Equal('T', drawing.Map.TileAt(position)!.Symbol);
        Assert.True(drawing.Undo());
        // The grid is back to its first text and there is nothing more to undo, so the two refused
        // calls have left no step behind.
        Assert.Equal((grid, false), (drawing.Grid, drawing.Undo()));
    }

    /// <summary>A field of 12 by 12 with a wall through its middle, and a spawn area that leaves one cell free on each side.</summary>
    [Theory]
    [InlineData(1, false, 1)]
    [InlineData(1, true, 1)]
    [InlineData(0.25f, true, 0)]
    [InlineData(0, true, 1)]
    public void Spawn_points_are_scattered_clear_of_walls_and_of_each_other(float density, bool closeWall, int minSpace)
    {
        var field = new SceneObject("Field").Add<AutoSpawnGroup>();
        (field.myWidth, field.myHeight) = (12, 12);
        // The half sizes make a wall from -6 to 6 along X and from 0 to 1 along Z, which cuts the
        // field in two.
        new SceneObject("Wall") { Position = new(0, 0, 0.5f) }.Add<MyPhyRectInfo>().myInfo = new() { Hx = 6, Hy = 0.5f };
        var area = new SceneObject("Area", field.Obj).Add<AutoSpawnPos>();
        (area.myWidth, area.myHeight) = (10, 10);
        area.myMinSpace = minSpace;
        area.myCloseWall = closeWall;
        area.myDensity = density;
        area.myPosPrefab = new SceneObject("Place");
        field.Generate();
        // Generating again has to replace the first places. If it added to them, the names would
        // no longer count up from Place_0 in step with the children.
        field.Generate();

        var places = area.Obj.Children.Select(place => place.Position).ToList();
        Assert.InRange(places.Count, density == 0 ? 0 : 1, density switch { 0 => 0, 1 => 9, _ => 60 });
        Assert.All(places.Index(), place => Assert.Equal($"Place_{place.Index}", area.Obj.Children[place.Index].Name));
        // Measured from the middle of the wall, which is 0.5 deep on each side. With a space of 1,
        // a place has to be more than 1.5 away if it may stand close to the wall, and more than
        // 2.5 otherwise.
        Assert.All(places, place => Assert.True(MathF.Abs(place.Z - 0.5f) > minSpace + (closeWall ? 0.5f : 1.5f)));
        // Compares each place with those before it, so every pair is seen once. The larger axis
        // counts: with a space of 1, an offset of 2, 2 is too near and one of 3, 0 is enough.
        foreach (var (i, place) in places.Index()) Assert.All(places.Take(i), other => Assert.True(MaxAxis(place - other) > 2 * minSpace));

        static float MaxAxis(Vector3 offset) => MathF.Max(MathF.Abs(offset.X), MathF.Abs(offset.Z));
    }

    [Fact]
    public void A_scene_can_name_its_mode()
    {
        var mode = new SceneObject("Scene").Add<MyGameInfoVudur>();
        mode.ClassId = 17;
        Assert.Same(GameManager.Instance.GetGameInfo(17), mode.Info);
        // Info has been read for 17 by now, so this also shows that it follows the id and doesn't
        // keep the earlier result.
        mode.ClassId = 10;
        Assert.Throws<InvalidOperationException>(() => mode.Info);
    }

    [Fact]
    public void A_toy_can_walk_on_the_map_being_edited_and_stops_at_its_walls()
    {
        var painter = Open("SunnySquare", []);
        painter.myWalkBtn.Click();
        Run(Frame);
        var toy = painter.myWalker.myCharacter.Obj;
        var start = toy.Position;
        // The key is never released, so the toy keeps walking to the right until a wall stops it.
        // The first half second checks its speed, about 2.4 to 4 per second, and the ten seconds
        // after that check the stop.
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
    public void Windows_are_stacked_as_the_scenarios_of_the_window_manager_expect()
    {
        Scenes.Load("WindowTest");
        // The scene plays its scenarios by itself and needs this time to finish them and write the
        // report.
        Run(2.5);
        var report = Scenes.Find<TestUnitPopup>()!.myReport.Content;
        var lines = report.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        // Columns are parted by three spaces. The second one holds the order of the windows, and a
        // line without columns is the heading of a scenario.
        var seen = lines.Select(line => line.Split("   ")).Select(parts => parts.Length > 1 ? parts[1] : parts[0]);
        Assert.Equal([
            "TestPopup1", "w1,w2,w3_im,w4,w5", "w1,w2,w3_im", "w3_im,w4,w5", "w3_im,w5,w4", "w5,w4,w3_im",
            "TestPopupQeueue1", "w1", "2", "w5", "w2", "w4", "w3_im",
            "TestPopupQeueue2", "w1,w4", "w4", "3",
            "TestFullscreen", "w6_f,w4", "w1,w2,w4", "w6_f", "w2,w4", "w6_f", "w1", "w7_f"], seen);
        Assert.True(TestUnitPopup.CheckChildOrder(" w7_f "));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Gives the painter its map name through prepare, before Copy returns it. Exports are
    /// collected from before the first frames, so the single text expected after one stroke also
    /// shows that opening a map exports nothing.
    /// </summary>
    MapPainter Open(string map, List<string> texts)
    {
        var painter = Templates.Copy("Scene/MapPaint", prepare: board => board.Get<MapPainter>()!.myMapName = map)!.Get<MapPainter>()!;
        painter.OnTextExported += texts.Add;
        Run(2 * Frame);
        return painter;
    }

    /// <summary>
    /// Goes through the plane's own camera, so that tests can speak of map positions while the
    /// plane receives screen points as from a real pointer.
    /// </summary>
    static PointerEvent PointerAt(GridTerrainTouchPlane plane, Vector3 position)
    {
        var point = plane.myCamera.ToScreen(position);
        return new() { Position = new(point.X, point.Y) };
    }

    /// <summary>
    /// Only begins a stroke. The caller has to send PointerReleased to finish it.
    /// </summary>
    static void Press(GridTerrainTouchPlane plane, Vector3 position) => plane.PointerPressed(PointerAt(plane, position));
}
