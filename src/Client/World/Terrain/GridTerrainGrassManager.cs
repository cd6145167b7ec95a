using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows moving leaves where an object lies in tall grass. This starts shortly after the match has begun and the player's toy has appeared,
/// or immediately if the player enters a running match.
/// </summary>
public sealed class GridTerrainGrassManager : GameUIBase
{
    /// <summary>Seconds from the start of the match, or from the end of the toy's entrance.</summary>
    const float DelaySeconds = 1;

    readonly Dictionary<int, List<MyGameObject>> myGrassIdleObject = [];

    /// <summary>The cell under which each object is listed. The object may have moved by the time it is removed.</summary>
    readonly Dictionary<MyGameObject, int> cellsByObject = [];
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
        Run(StartWhenPlaying());
    }

    /// <summary>Called when an object has come to rest.</summary>
    /// <param name="endedAction">
    /// The action that has ended, if any. If the server sent an end position, the object may still be on its way there.
    /// </param>
    public void RegisterGrassIdle(MyGameObject mgo, BaseAction? endedAction = null)
    {
        if (Terrain is not { } terrain) return;
        UnregisterGrassIdle(mgo);
        var grid = terrain.Vector2Grid((endedAction?.myEndInfo as PosActionEndInfo)?.Pos ?? mgo.Obj.Position);
        cellsByObject[mgo] = grid;
        if (!myGrassIdleObject.ContainsKey(grid)) myGrassIdleObject[grid] = [];
        myGrassIdleObject[grid].Add(mgo);
        if (IsGrass(grid)) TryDoGrassIdle(mgo);
    }

    /// <summary>Called when an object starts to move or disappears.</summary>
    public void UnregisterGrassIdle(MyGameObject mgo)
    {
        if (!cellsByObject.Remove(mgo, out var grid)) return;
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

    System.Collections.IEnumerator StartWhenPlaying()
    {
        var isRunning = IsPlaying;
        while (!isRunning)
        {
            yield return Wait.Until(() => IsPlaying);
            yield return Wait.Seconds(DelaySeconds);
            // Wait again if the toy has begun its entrance in the meantime.
            isRunning = IsPlaying;
        }
        myShowGrassIdle = true;
        foreach (var (mgo, grid) in cellsByObject)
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
