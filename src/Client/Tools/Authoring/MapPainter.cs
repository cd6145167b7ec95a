using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A map on the drawing board: shown as in a match, with all marks. Whoever has chosen a sign paints with it, or scatters it over the bare
/// floor, and gets the changed grid for the map's file. A toy can walk over it at any time.
/// </summary>
public sealed class MapPainter : Component
{
    /// <summary>Cells of a map that the camera of the scene sees whole.</summary>
    const float UsualWidth = 27, UsualDepth = 17;

    MapDrawing drawing;
    MapPalette palette;
    SceneObject? ground;

    /// <summary>The name of the map's file.</summary>
    public string myMapName = "SunnySquare";

    public GridTerrainTouchPlane myPlane;
    public GridTerrainConfig myConfig;
    public GridTerrainCompute myCell;
    public MapMarks myMarks;
    public AutoSpawnGroup myScatterGroup;
    public AutoSpawnPos myScatterArea;

    /// <summary>What looks down on the board, and the toy with what follows it.</summary>
    public SceneObject myBoard;
    public SceneLooker myWalker;

    /// <summary>Holds a toggle for each sign, with a picture for its colour, the sign and its word.</summary>
    public SceneObject mySigns, mySign;

    public Text myTitle, myPlace;
    public Button myScatterBtn, myWalkBtn;

    /// <summary>Gets what its author wants to put into a file: a changed grid, or a place.</summary>
    public event Action<string>? OnText;

    protected override void WhenStarted()
    {
        drawing = new(myMapName);
        palette = new(drawing.Map);
        myTitle.Content = myMapName;
        foreach (var number in Enumerable.Range(0, palette.Words.Count))
        {
            var row = mySign.Copy(mySigns);
            row.Find("Colour")!.Get<Image>()!.Colour = palette.Colours[number];
            row.Find("Sign")!.Get<Text>()!.Content = number == 0 ? "" : $"{palette.SignOf(number)}";
            row.Find("Word")!.Get<Text>()!.Content = palette.Words[number];
            var toggle = row.Get<Toggle>()!;
            toggle.Group = mySigns.Get<ToggleGroup>();
            toggle.Changed += isOn => { if (isOn) myConfig.gridType = number; };
            toggle.IsOn = number == 0;
        }
        // As much higher as the map is larger.
        myBoard.Position *= MathF.Max(drawing.Map.Width / UsualWidth, drawing.Map.Depth / UsualDepth);
        myBoard.Get<Camera>()!.Focus = myBoard.Position.Length();
        palette.Dip(myConfig.myGridPrefab.Get<EditorGridTerrain>()!, 0);
        myPlane.OnPainted += (place, number) => drawing.Put(place, number == 0 ? drawing.FloorAt(place) : palette.SignOf(number));
        myPlane.OnStroke += Finish;
        myScatterBtn.Clicked += Scatter;
        myWalkBtn.Clicked += Walk;
        Lay();
    }

    protected override void EachFrame()
    {
        myPlace.Content = $"x {myCell.Coordinate.X}   z {myCell.Coordinate.Z}";
        if (Input.WasPressed(Key.Z) && drawing.Undo()) Tell();
        if (!Input.WasPressed(Key.C)) return;
        EditorUtils.CopyContent(myCell.Coordinate);
        OnText?.Invoke(EditorUtils.myContent);
    }

    void Finish()
    {
        if (drawing.Redraw()) Tell();
    }

    void Tell()
    {
        Lay();
        OnText?.Invoke(drawing.Grid);
    }

    /// <summary>Shows the map as it is drawn now.</summary>
    void Lay()
    {
        var map = drawing.Map;
        ground?.DestroyNow();
        ground = new SceneObject("Ground", Obj) { Active = false };
        ground.Add<MapView>().myMap = map;
        ground.Active = true;
        foreach (var painted in myConfig.mySlot.Children.ToArray()) painted.DestroyNow();
        myMarks.Lay(map.Settings());
        myPlane.Refresh();
    }

    void Scatter()
    {
        if (myConfig.gridType == 0) return;
        var map = drawing.Map;
        // All but bare floor counts as a wall, and the field is a cell wider than the map on each side.
        myScatterGroup.Obj.Position = (map.Min + map.Max) / 2;
        (myScatterGroup.myWidth, myScatterGroup.myHeight) = (map.Width + 2, map.Depth + 2);
        (myScatterArea.myWidth, myScatterArea.myHeight) = (map.Width, map.Depth);
        var walls = from x in Enumerable.Range(map.MinX, map.Width)
                    from z in Enumerable.Range(map.MinZ, map.Depth)
                    where map[x, z] is { IsBare: false }
                    select WallAt(x, z);
        myScatterGroup.myPhyList = [.. walls];
        myScatterGroup.Generate();
        foreach (var place in myScatterArea.Obj.Children.ToArray())
        {
            drawing.Put(place.Position, palette.SignOf(myConfig.gridType));
            place.DestroyNow();
        }
        Finish();
    }

    static ScenePhyInfo WallAt(int x, int z) => new()
    {
        PhyInfo = new PhyRectInfo { Hx = 0.5f, Hy = 0.5f }, Pos = new(x, 0, z), Rot = Quaternion.Identity, Scale = Vector3.One,
    };

    /// <summary>Changes between the board and the toy that walks.</summary>
    void Walk()
    {
        var isWalking = myBoard.Active;
        myBoard.Active = !isWalking;
        myPlane.Enabled = !isWalking;
        myWalker.Obj.Active = isWalking;
        myWalkBtn.Obj.GetBelow<Text>()!.Content = isWalking ? "Paint" : "Walk";
        if (isWalking) myWalker.Begin(Navigation.Ground!.Nearest(default, uint.MaxValue));
    }
}
