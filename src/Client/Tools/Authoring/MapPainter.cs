using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// The map editor, which shows a map as in a match, with all markers. The author selects a symbol, paints cells with it or scatters it over
/// the bare floor, and gets the changed grid as text for the map's file. A toy can walk over the map at any time.
/// </summary>
public sealed class MapPainter : Component
{
    /// <summary>The size of the area that the camera shows from its original position, in cells.</summary>
    const float VisibleWidth = 27, VisibleDepth = 17;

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

    /// <summary>The camera above the map.</summary>
    public SceneObject myBoard;

    /// <summary>The toy that walks over the map, with a camera that follows it.</summary>
    public SceneLooker myWalker;

    /// <summary>The list of symbols and the template of its toggles, which shows a colour, a symbol and its label.</summary>
    public SceneObject mySigns, mySign;

    public Text myTitle, myPlace;
    public Button myScatterBtn, myWalkBtn;

    /// <summary>Raised with content that the author can paste into a file: the changed grid or a position.</summary>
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
        // The larger the map, the higher the camera.
        myBoard.Position *= MathF.Max(editableMap.Map.Width / VisibleWidth, editableMap.Map.Depth / VisibleDepth);
        myBoard.Get<Camera>()!.FocusDistance = myBoard.Position.Length();
        palette.ApplyTo(myConfig.myGridPrefab.Get<EditorGridTerrain>()!, 0);
        myPlane.OnPainted += (position, number) =>
            editableMap.SetSymbol(position, number == 0 ? editableMap.FindFloorSymbol(position) : palette.GetSymbol(number));
        myPlane.OnStrokeEnded += Finish;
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
        if (editableMap.Rebuild()) ShowAndExport();
    }

    void ShowAndExport()
    {
        ShowMap();
        OnTextExported?.Invoke(editableMap.Grid);
    }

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
        // Everything but bare floor counts as a wall. The grid is one cell wider than the map on each side.
        myScatterGroup.Obj.Position = (map.Min + map.Max) / 2;
        (myScatterGroup.myWidth, myScatterGroup.myHeight) = (map.Width + 2, map.Depth + 2);
        (myScatterArea.myWidth, myScatterArea.myHeight) = (map.Width, map.Depth);
        var walls = new SceneObject("Walls", Obj);
        foreach (var (x, z) in map.GetCells())
            if (map[x, z] is { IsEmptyFloor: false }) CreateWall(walls, x, z);
        myScatterGroup.Generate();
        walls.DestroyNow();
        foreach (var spawnPoint in myScatterArea.Obj.Children.ToArray())
        {
            editableMap.SetSymbol(spawnPoint.Position, palette.GetSymbol(myConfig.gridType));
            spawnPoint.DestroyNow();
        }
        Finish();
    }

    static void CreateWall(SceneObject parent, int x, int z) =>
        new SceneObject("Wall", parent) { Position = new(x, 0, z) }.Add<MyPhyRectInfo>().myInfo = new() { Hx = 0.5f, Hy = 0.5f };

    /// <summary>Switches between painting and walking.</summary>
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
