using Common;
using Engine;

namespace Client;

/// <summary>
/// Lets leaves stir where something lies in tall grass. It begins a while after the match, or after the player has seen his own toy appear;
/// whoever comes into a running match sees it at once.
/// </summary>
public sealed class GridTerrainGrassManager : GameUIBase
{
    /// <summary>Seconds from the beginning, or from the end of the own appearance.</summary>
    const float Delay = 1;

    readonly Dictionary<int, List<MyGameObject>> myGrassIdleObject = [];

    /// <summary>In which cell's list a thing stands: it may have moved by the time it is taken off.</summary>
    readonly Dictionary<MyGameObject, int> cells = [];
    bool myShowGrassIdle;

    public static GridTerrainGrassManager? Instance { get; private set; }

    static GameGridTerrain? Terrain => MeManager.MainGame?.GridTerrain;

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        if (Terrain is { } terrain) this.Listen(terrain, nameof(terrain.OnGridTerrainUpdated), GridTerrain_OnGridTerrainUpdated);
        Run(Begin());
    }

    /// <summary>The thing has come to rest.</summary>
    public void RegisterGrassIdle(MyGameObject mgo)
    {
        if (Terrain is not { } terrain) return;
        UnregisterGrassIdle(mgo);
        var grid = terrain.Vector2Grid(mgo.Obj.Position);
        cells[mgo] = grid;
        if (!myGrassIdleObject.ContainsKey(grid)) myGrassIdleObject[grid] = [];
        myGrassIdleObject[grid].Add(mgo);
        if (IsGrass(grid)) TryDoGrassIdle(mgo);
    }

    /// <summary>The thing moves or vanishes.</summary>
    public void UnregisterGrassIdle(MyGameObject mgo)
    {
        if (!cells.Remove(mgo, out var grid)) return;
        myGrassIdleObject[grid].Remove(mgo);
        RemoveGrassIdle(mgo);
    }

    static bool IsGrass(int grid) => Terrain?.GetTerrainType(grid) == GridTerrainType.Grass;

    void GridTerrain_OnGridTerrainUpdated(int grid)
    {
        foreach (var mgo in myGrassIdleObject.GetValueOrDefault(grid) ?? [])
            if (IsGrass(grid)) TryDoGrassIdle(mgo);
            else RemoveGrassIdle(mgo);
    }

    static bool IsPlaying
    {
        get
        {
            if (MeManager.MainGame is not { Started: true } || MeManager.MainCharacter is not { } me) return false;
            return !me.myActionAgent.IsCurrentActionType(MyActionType.AppearAnimation);
        }
    }

    System.Collections.IEnumerator Begin()
    {
        var isRunning = IsPlaying;
        while (!isRunning)
        {
            yield return Wait.Until(() => IsPlaying);
            yield return Wait.Seconds(Delay);
            // The way into a match may only have begun meanwhile.
            isRunning = IsPlaying;
        }
        myShowGrassIdle = true;
        foreach (var (mgo, grid) in cells)
            if (IsGrass(grid)) TryDoGrassIdle(mgo);
    }

    void TryDoGrassIdle(MyGameObject mgo)
    {
        if (myShowGrassIdle) (mgo as IGrassIdleObject)?.DoGrassIdleEffect();
    }

    void RemoveGrassIdle(MyGameObject mgo)
    {
        if (myShowGrassIdle) (mgo as IGrassIdleObject)?.RemoveGrassIdleEffect();
    }
}
