using System.Numerics;

namespace Common;

/// <summary>
/// A cell of grass in which characters can hide. A hidden character sees into the grass that is connected to its own cell, up to a certain
/// distance. The local player sees what all characters of their faction see, or what any character sees while spectating. Grass that the
/// local player sees into is transparent and shows the characters in it. Other grass hides them.
/// </summary>
public class GridTerrainGrassEntity : GridTerrainEntity
{
    /// <summary>The views of the characters that hide in this cell.</summary>
    readonly List<View> views = [];
    /// <summary>The views of all characters that see into this cell, wherever they hide.</summary>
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
        // Release the object, because it may already display the next terrain.
        grass = null;
    }

    /// <summary>Hides a character in this cell.</summary>
    public void Enter(CharacterEntity character)
    {
        if (views.Exists(view => view.Character == character)) return;
        var view = new View(character);
        views.Add(view);
        character.GrassCells.Add(this);
        RecalculateView(view);
        UpdateGrassState(character);
    }

    /// <summary>Whether a faction sees into this cell.</summary>
    public bool IsSeenBy(int faction) => viewers.Exists(view => view.Character.Faction == faction);

    /// <summary>Removes a character from this cell. It may already have entered another one.</summary>
    public void Leave(CharacterEntity character)
    {
        if (views.Find(view => view.Character == character) is { } view) Leave(view);
    }

    void Leave(View view)
    {
        views.Remove(view);
        view.Character.GrassCells.Remove(this);
        view.VisitedCells.Clear();
        SetVisibleGrass(view, []);
        UpdateGrassState(view.Character);
    }

    void HandleOnGridTerrainUpdated(int grid)
    {
        if (grid == Grid) return;
        foreach (var view in views.ToArray())
            if (view.VisitedCells.Contains(grid)) RecalculateView(view);
    }

    /// <summary>Recalculates which grass a character sees into. The view extends from cell to cell, but never diagonally.</summary>
    void RecalculateView(View view)
    {
        var terrain = GameGridTerrain;
        var radius = ((GridTerrainGrassInfo)Info).ViewRadius;
        var origin = terrain.Grid2Vector(Grid);
        HashSet<GridTerrainGrassEntity> visibleGrass = [this];
        view.VisitedCells.Clear();
        view.VisitedCells.Add(Grid);
        var positions = new Queue<Vector3>([origin]);
        while (positions.TryDequeue(out var position))
            foreach (var side in GameGridTerrain.Beside)
            {
                var neighbour = position + side * terrain.Info.GridSize;
                if (Vector3.Distance(origin, neighbour) > radius) continue;
                var grid = terrain.Vector2Grid(neighbour);
                if (!view.VisitedCells.Add(grid)) continue;
                if (terrain.GetTerrain(grid) is not GridTerrainGrassEntity cell) continue;
                visibleGrass.Add(cell);
                positions.Enqueue(neighbour);
            }
        SetVisibleGrass(view, visibleGrass);
    }

    static void SetVisibleGrass(View view, HashSet<GridTerrainGrassEntity> cells)
    {
        var previousGrass = view.VisibleGrass;
        view.VisibleGrass = cells;
        foreach (var cell in previousGrass)
            if (!cells.Contains(cell) && cell.viewers.Remove(view)) cell.CheckCanSee();
        foreach (var cell in cells)
            if (!previousGrass.Contains(cell))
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

    /// <summary>Whether the local player sees into this cell.</summary>
    bool IsVisibleToLocalPlayer()
    {
        if (Host.Current.World is not { } world) return false;
        return world.MainObserveCharacterEntity != null ? viewers.Count > 0 : IsSeenBy(world.Faction);
    }

    /// <summary>Updates how a character is drawn. If it hides in several cells, the last cell that it entered counts.</summary>
    static void UpdateGrassState(CharacterEntity character)
    {
        var state = GrassState.Show;
        if (character.GrassCells is [.., var last]) state = last.isVisible ? GrassState.Fade : GrassState.Hide;
        if (state == character.GrassState) return;
        character.GrassState = state;
        character.WorldObject?.SetGrassState(state);
    }

    /// <summary>The view of a hidden character.</summary>
    sealed class View(CharacterEntity character)
    {
        public readonly CharacterEntity Character = character;
        /// <summary>Keys of all cells that the view has reached, with or without grass.</summary>
        public readonly HashSet<int> VisitedCells = [];
        /// <summary>The cells of grass that the character sees into.</summary>
        public HashSet<GridTerrainGrassEntity> VisibleGrass = [];
    }
}
