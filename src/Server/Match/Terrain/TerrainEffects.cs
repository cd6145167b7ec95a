using Base;
using Common;

namespace Server;

/// <summary>
/// Gives toys the statuses of the terrain where they stand. Each step compares the right status with the running ones and corrects them, so
/// that no leap, knock-out or burnt cell can leave a toy wet on dry ground.
/// </summary>
sealed class TerrainEffects(Match match)
{
    static readonly int[] statuses = [StatusIds.Burning, StatusIds.Wet, StatusIds.Swimming, StatusIds.OnIce, StatusIds.InOil];

    /// <summary>Actions in which a toy doesn't touch the floor.</summary>
    static readonly MyActionType[] airborneActions =
    [
        MyActionType.SkillFloatMove, MyActionType.KnockFly, MyActionType.Catched, MyActionType.CoveredByBubble,
        MyActionType.OnSky, MyActionType.Die, MyActionType.Fall, MyActionType.Disable,
    ];

    public static bool IsAirborne(CharacterEntity toy) => Array.Exists(airborneActions, toy.IsRunning);

    public void Step()
    {
        var patches = match.Game.GetEntities<GrassEntity>().ToList();
        foreach (var toy in match.Game.GetEntities<CharacterEntity>().ToList())
        {
            var isAirborne = IsAirborne(toy);
            var cell = isAirborne ? null : match.Terrain.GetCell(toy.Pos);
            if (cell is GridTerrainFallEntity && match.Game.Started && match.Terrain.IsOverHole(toy.Pos)) Fall(toy);
            UpdateStatus(toy, cell);
            var grass = cell as GridTerrainGrassEntity;
            var patch = isAirborne || grass != null ? null : patches.Find(patch => patch.Contains(toy.Pos));
            Hide(toy, grass, patch);
        }
    }

    /// <summary>Makes a toy fall from where its player sees it, if there is a hole there as well.</summary>
    void Fall(CharacterEntity toy)
    {
        var predictedPos = match.Movement.GetPredictedPos(toy);
        match.Movement.Halt(toy);
        match.Actions.Start(toy, new FallActionEntity
        {
            StartPos = match.Terrain.IsOverHole(predictedPos) ? predictedPos : toy.Pos, StartRot = toy.Rot,
            Speed = Space.ToDirection(toy.Rot) * 0.5f, RotSpeed = new(140, 0, 60),
        });
    }

    void UpdateStatus(CharacterEntity toy, GridTerrainEntity? cell)
    {
        var wantedId = cell == null ? 0 : GetStatusId(cell, toy);
        foreach (var id in statuses)
        {
            var running = match.Statuses.Find(toy, id);
            if (id == wantedId && running == null) match.Statuses.Start(id, toy, match.Terrain.GetSource(cell!));
            if (id == wantedId || running == null) continue;
            // Toys keep burning for a while, unless there is water.
            var isQuenched = id == StatusIds.Burning && wantedId is StatusIds.Wet or StatusIds.Swimming;
            if (isQuenched || running.GetDuration(toy) < 0) match.Actions.Stop(toy, running);
        }
    }

    /// <summary>
    /// Returns the status that a cell gives to a toy; 0 for none. Toys don't slip on oil that they have spilt themselves.
    /// </summary>
    int GetStatusId(GridTerrainEntity cell, CharacterEntity toy)
    {
        var isOwnOil = cell.Info.Type == GridTerrainType.Oil && match.Terrain.GetSource(cell) == toy;
        return isOwnOil ? 0 : cell.Info.ActionId;
    }

    /// <summary>Updates how a toy hides. Each cell and each patch of grass has an action of its own, which replaces the last one.</summary>
    void Hide(CharacterEntity toy, GridTerrainGrassEntity? cell, GrassEntity? patch)
    {
        var running = toy.ActionHandler!.Actions.Find(action => action is GridTerrainGrassHideActionEntity or GrassHideActionEntity);
        var isSame = running switch
        {
            GridTerrainGrassHideActionEntity hiding => hiding.Grid == cell?.Grid,
            GrassHideActionEntity hiding => hiding.GrassId == patch?.Id,
            _ => cell == null && patch == null,
        };
        if (isSame) return;
        if (cell != null) match.Actions.Start(toy, new GridTerrainGrassHideActionEntity { Grid = cell.Grid });
        else if (patch != null) match.Actions.Start(toy, new GrassHideActionEntity { GrassId = patch.Id });
        else match.Actions.Stop(toy, running!);
    }
}
