using System.Numerics;

namespace Common;

/// <summary>
/// A cell of grass in which characters hide. A hidden character sees the grass that is connected with his own, up to a
/// distance. The local player sees what his side sees; a mere watcher sees what anybody sees. Such grass is see-through,
/// and who hides there is drawn; all others are not.
/// </summary>
public class GridTerrainGrassEntity : GridTerrainEntity
{
    /// <summary>What the characters see who hide here.</summary>
    readonly List<View> views = [];
    /// <summary>The views from anywhere that reach this cell.</summary>
    readonly List<View> viewers = [];

    IGrassObject? grass;
    bool isVisible;

    public override void Start()
    {
        grass = GridTerrain as IGrassObject;
        if (grass != null && grass.State != GridGrassState.Grass) grass.GrowImmediately();
        GameGridTerrain.OnGridTerrainUpdated += HandleOnGridTerrainUpdated;
    }

    public override void OnDestroy()
    {
        GameGridTerrain.OnGridTerrainUpdated -= HandleOnGridTerrainUpdated;
        foreach (var view in views.ToArray()) Leave(view);
        // The object may show the next terrain by now.
        grass = null;
    }

    /// <summary>The character hides here from now on.</summary>
    public void Enter(CharacterEntity character)
    {
        if (views.Exists(view => view.Character == character)) return;
        var view = new View(character);
        views.Add(view);
        character.GrassCells.Add(this);
        RecalculateView(view);
        UpdateGrassState(character);
    }

    /// <summary>Whether somebody of a side sees who hides here.</summary>
    public bool IsSeenBy(int faction) => viewers.Exists(view => view.Character.Faction == faction);

    /// <summary>The character no longer hides here. He may have entered another cell already.</summary>
    public void Leave(CharacterEntity character)
    {
        if (views.Find(view => view.Character == character) is { } view) Leave(view);
    }

    void Leave(View view)
    {
        views.Remove(view);
        view.Character.GrassCells.Remove(this);
        view.VisitedCells.Clear();
        See(view, []);
        UpdateGrassState(view.Character);
    }

    void HandleOnGridTerrainUpdated(int grid)
    {
        if (grid == Grid) return;
        foreach (var view in views.ToArray())
            if (view.VisitedCells.Contains(grid)) RecalculateView(view);
    }

    /// <summary>Finds out anew which grass a view reaches, from cell to cell, but never over a corner.</summary>
    void RecalculateView(View view)
    {
        var terrain = GameGridTerrain;
        var radius = ((GridTerrainGrassInfo)Info).ViewRadius;
        var origin = terrain.Grid2Vector(Grid);
        HashSet<GridTerrainGrassEntity> reached = [this];
        view.VisitedCells.Clear();
        view.VisitedCells.Add(Grid);
        var places = new Queue<Vector3>([origin]);
        while (places.TryDequeue(out var place))
            foreach (var side in GameGridTerrain.Beside)
            {
                var next = place + side * terrain.Info.GridSize;
                if (Vector3.Distance(origin, next) > radius) continue;
                var grid = terrain.Vector2Grid(next);
                if (!view.VisitedCells.Add(grid)) continue;
                if (terrain.GetTerrain(grid) is not GridTerrainGrassEntity cell) continue;
                reached.Add(cell);
                places.Enqueue(next);
            }
        See(view, reached);
    }

    static void See(View view, HashSet<GridTerrainGrassEntity> cells)
    {
        var before = view.VisibleGrass;
        view.VisibleGrass = cells;
        foreach (var cell in before)
            if (!cells.Contains(cell) && cell.viewers.Remove(view)) cell.CheckCanSee();
        foreach (var cell in cells)
            if (!before.Contains(cell))
            {
                cell.viewers.Add(view);
                cell.CheckCanSee();
            }
    }

    void CheckCanSee()
    {
        isVisible = IsVisibleToLocalPlayer();
        if (isVisible) grass?.Fade();
        else grass?.Show();
        foreach (var view in views) UpdateGrassState(view.Character);
    }

    /// <summary>Whether whoever sits before this screen sees into the cell.</summary>
    bool IsVisibleToLocalPlayer()
    {
        if (Host.Current.World is not { } world) return false;
        return world.MainObserveCharacterEntity != null ? viewers.Count > 0 : IsSeenBy(world.Faction);
    }

    /// <summary>Of several hiding places, the one entered last tells how a character is drawn.</summary>
    static void UpdateGrassState(CharacterEntity character)
    {
        var state = GrassState.Show;
        if (character.GrassCells is [.., var last]) state = last.isVisible ? GrassState.Fade : GrassState.Hide;
        if (state == character.GrassState) return;
        character.GrassState = state;
        character.WorldObject?.SetGrassState(state);
    }

    /// <summary>What a hidden character sees.</summary>
    sealed class View(CharacterEntity character)
    {
        public readonly CharacterEntity Character = character;
        /// <summary>The keys of all cells that the view has met, grass or not.</summary>
        public readonly HashSet<int> VisitedCells = [];
        /// <summary>The grass that it reaches.</summary>
        public HashSet<GridTerrainGrassEntity> VisibleGrass = [];
    }
}
