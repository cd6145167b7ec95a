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

    EditableMap editableMap;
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
    public event Action<string>? OnTextExported;

    protected override void WhenStarted()
    {
        editableMap = new(myMapName);
        palette = new(editableMap.Map);
        myTitle.Content = myMapName;
        foreach (var number in Enumerable.Range(0, palette.Labels.Count))
        {
            var row = mySign.Copy(mySigns);
            row.Find("Colour")!.Get<Image>()!.Colour = palette.Colours[number];
            row.Find("Sign")!.Get<Text>()!.Content = number == 0 ? "" : $"{palette.GetSymbol(number)}";
            row.Find("Word")!.Get<Text>()!.Content = palette.Labels[number];
            var toggle = row.Get<Toggle>()!;
            toggle.Group = mySigns.Get<ToggleGroup>();
            toggle.Changed += isOn => { if (isOn) myConfig.gridType = number; };
            toggle.IsOn = number == 0;
        }
        // As much higher as the map is larger.
        myBoard.Position *= MathF.Max(editableMap.Map.Width / UsualWidth, editableMap.Map.Depth / UsualDepth);
        myBoard.Get<Camera>()!.FocusDistance = myBoard.Position.Length();
        palette.ApplyTo(myConfig.myGridPrefab.Get<EditorGridTerrain>()!, 0);
        myPlane.OnPainted += (place, number) => editableMap.SetSymbol(place, number == 0 ? editableMap.FindFloorSymbol(place) : palette.GetSymbol(number));
        myPlane.OnStroke += Finish;
        myScatterBtn.Clicked += Scatter;
        myWalkBtn.Clicked += ToggleWalking;
        ShowMap();
    }

    protected override void EachFrame()
    {
        myPlace.Content = $"x {myCell.Coordinate.X}   z {myCell.Coordinate.Z}";
        if (Input.WasPressed(Key.Z) && editableMap.Undo()) ShowAndExport();
        if (!Input.WasPressed(Key.C)) return;
        EditorUtils.CopyContent(myCell.Coordinate);
        OnTextExported?.Invoke(EditorUtils.myContent);
    }

    void Finish()
    {
        if (editableMap.Redraw()) ShowAndExport();
    }

    void ShowAndExport()
    {
        ShowMap();
        OnTextExported?.Invoke(editableMap.Grid);
    }

    /// <summary>Shows the map as it is drawn now.</summary>
    void ShowMap()
    {
        var map = editableMap.Map;
        ground?.DestroyNow();
        ground = new SceneObject("Ground", Obj) { Active = false };
        ground.Add<MapView>().myMap = map;
        ground.Active = true;
        foreach (var painted in myConfig.mySlot.Children.ToArray()) painted.DestroyNow();
        myMarks.Rebuild(map.CreateSettings());
        myPlane.Refresh();
    }

    void Scatter()
    {
        if (myConfig.gridType == 0) return;
        var map = editableMap.Map;
        // All but bare floor counts as a wall, and the field is a cell wider than the map on each side.
        myScatterGroup.Obj.Position = (map.Min + map.Max) / 2;
        (myScatterGroup.myWidth, myScatterGroup.myHeight) = (map.Width + 2, map.Depth + 2);
        (myScatterArea.myWidth, myScatterArea.myHeight) = (map.Width, map.Depth);
        var walls = from cell in map.Cells()
                    where map[cell.X, cell.Z] is { IsEmptyFloor: false }
                    select WallAt(cell.X, cell.Z);
        myScatterGroup.myPhyList = [.. walls];
        myScatterGroup.Generate();
        foreach (var place in myScatterArea.Obj.Children.ToArray())
        {
            editableMap.SetSymbol(place.Position, palette.GetSymbol(myConfig.gridType));
            place.DestroyNow();
        }
        Finish();
    }

    static ScenePhyInfo WallAt(int x, int z) => new()
    {
        PhyInfo = new PhyRectInfo { Hx = 0.5f, Hy = 0.5f }, Pos = new(x, 0, z), Rot = Quaternion.Identity, Scale = Vector3.One,
    };

    /// <summary>Changes between the board and the toy that walks.</summary>
    void ToggleWalking()
    {
        var isWalking = myBoard.Active;
        myBoard.Active = !isWalking;
        myPlane.Enabled = !isWalking;
        myWalker.Obj.Active = isWalking;
        myWalkBtn.Obj.FindInChildren<Text>()!.Content = isWalking ? "Paint" : "Walk";
        if (isWalking) myWalker.Begin(Navigation.Ground!.FindNearestWalkable(default, uint.MaxValue));
    }
}
