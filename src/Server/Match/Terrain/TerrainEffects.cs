using Base;
using Common;

namespace Server;

/// <summary>
/// Who stands in what. It says in each step what should be and mends what isn't so, so that no leap, knock-out or burnt cell can leave a
/// wet toy in the desert.
/// </summary>
sealed class TerrainEffects(Match match)
{
    static readonly int[] statuses = [StatusIds.Burning, StatusIds.Wet, StatusIds.Swimming, StatusIds.OnIce, StatusIds.InOil];

    /// <summary>Whoever does one of these touches no floor.</summary>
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
            var isAloft = IsAirborne(toy);
            var cell = isAloft ? null : match.Terrain.At(toy.Pos);
            if (cell is GridTerrainFallEntity && match.Game.Started && match.Terrain.IsOverHole(toy.Pos)) Fall(toy);
            UpdateStatus(toy, cell);
            var grass = cell as GridTerrainGrassEntity;
            var patch = isAloft || grass != null ? null : patches.Find(patch => patch.Contains(toy.Pos));
            Hide(toy, grass, patch);
        }
    }

    /// <summary>He falls from where his player sees him, if there is a hole, too. It counts for the last enemy who has hit him.</summary>
    void Fall(CharacterEntity toy)
    {
        var seen = match.Movement.PredictedPos(toy);
        match.Movement.Halt(toy);
        match.Actions.Start(toy, new FallActionEntity
        {
            StartPos = match.Terrain.IsOverHole(seen) ? seen : toy.Pos, StartRot = toy.Rot,
            Speed = Space.ToDirection(toy.Rot) * 0.5f, RotSpeed = new(140, 0, 60),
        });
    }

    void UpdateStatus(CharacterEntity toy, GridTerrainEntity? cell)
    {
        var wanted = cell == null ? 0 : StatusOn(cell, toy);
        foreach (var id in statuses)
        {
            var running = match.Statuses.Find(toy, id);
            if (id == wanted && running == null) match.Statuses.Start(id, toy, match.Terrain.SourceOf(cell!));
            if (id == wanted || running == null) continue;
            // Fire burns on for a while, unless there is water.
            var isQuenched = id == StatusIds.Burning && wanted is StatusIds.Wet or StatusIds.Swimming;
            if (isQuenched || running.GetDuration(toy) < 0) match.Actions.Stop(toy, running);
        }
    }

    /// <summary>What a cell does to who stands in it. Nobody slips on what he has spilt himself.</summary>
    int StatusOn(GridTerrainEntity cell, CharacterEntity toy)
    {
        var isOwnOil = cell.Info.Type == GridTerrainType.Oil && match.Terrain.SourceOf(cell) == toy;
        return isOwnOil ? 0 : cell.Info.ActionId;
    }

    /// <summary>Each cell and each patch of grass has a hiding of its own, which takes the place of the last one.</summary>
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
