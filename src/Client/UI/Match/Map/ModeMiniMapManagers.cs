using Common;
using Engine;

namespace Client;

/// <summary>Shows a point for each entity of a certain kind while the entity is in the match.</summary>
/// <typeparam name="T">The type of the points.</typeparam>
public abstract class EntityMiniMapManager<T> : GameUIBase where T : MiniMapPoint
{
    readonly Dictionary<int, T> points = [];

    /// <summary>Returns the template of an entity's point, or null if the entity has none.</summary>
    protected abstract SceneObject? GetTemplate(GameEntity entity);
    protected abstract void Bind(T point, GameEntity entity);

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        foreach (var entity in game.EntityDict.Values) Add(entity);
        this.Listen(game, nameof(game.OnAddEntity), Add);
        this.Listen(game, nameof(game.OnRemoveEntity), Remove);
    }

    void Add(GameEntity entity)
    {
        if (GetTemplate(entity) is not { } template) return;
        // An entity that is reported twice must still have only one point.
        Remove(entity.Id);
        var point = template.Copy<T>();
        Bind(point, entity);
        points[entity.Id] = point;
        MiniMapUI.Instance!.AddPoint(point);
    }

    void Remove(int id)
    {
        if (points.Remove(id, out var point)) MiniMapUI.Instance?.RemovePoint(point);
    }
}

/// <summary>Shows entities of certain classes.</summary>
public sealed class VudurMiniMapManager : EntityMiniMapManager<GlobalMiniMapPoint>
{
    /// <summary>The entity classes to show.</summary>
    [EntityClass] public List<int> myClassIdList = [];

    /// <summary>Templates for the points of <see cref="myClassIdList"/>, in the same order.</summary>
    public List<SceneObject> myPointPrefabList = [];

    protected override SceneObject? GetTemplate(GameEntity entity)
    {
        var i = myClassIdList.IndexOf(entity.Info.ClassId);
        return i < 0 ? null : myPointPrefabList[i];
    }

    protected override void Bind(GlobalMiniMapPoint point, GameEntity entity) => point.Init(entity);
}

/// <summary>Shows the bomb and the tool to disarm it, each to the team that needs it.</summary>
public sealed class C4MiniMapManager : EntityMiniMapManager<MiniMapC4Point>
{
    public SceneObject myC4MinimapPrefab, myToolMinimapPrefab;

    protected override SceneObject? GetTemplate(GameEntity entity)
    {
        if (entity is not AccessoryEntity || MeManager.MainGame is not GameTeamC4 { InfoTeamC4: var info }) return null;
        if (entity.Info.ClassId == info.C4ClassID) return myC4MinimapPrefab;
        return entity.Info.ClassId == info.ToolClassID ? myToolMinimapPrefab : null;
    }

    protected override void Bind(MiniMapC4Point point, GameEntity entity) => point.Init((Accessory)entity.GameObject!);
}

public class MonsterMiniMapManager : EntityMiniMapManager<MiniMapMonsterPoint>
{
    public SceneObject myMonsterPrefab;

    protected override SceneObject? GetTemplate(GameEntity entity) =>
        entity is CharacterEntity { IsParticipant: false } ? myMonsterPrefab : null;

    protected override void Bind(MiniMapMonsterPoint point, GameEntity entity) => point.Init((CharacterEntity)entity);
}

/// <summary>Shows monsters and the richest player.</summary>
public sealed class FreeFightMinimapManager : MonsterMiniMapManager
{
    MiniMapMoneyPoint? myMoneyPoint;

    public SceneObject myPointPrefab;
    public CharacterMoneyRecorder myRecorder;

    public override void Init()
    {
        base.Init();
        this.Listen(myRecorder, nameof(myRecorder.OnMoneyRankChanged), MoneyRankChangedHandler);
        MoneyRankChangedHandler();
    }

    void MoneyRankChangedHandler()
    {
        if (myMoneyPoint == null)
        {
            myMoneyPoint = myPointPrefab.Copy<MiniMapMoneyPoint>();
            MiniMapUI.Instance!.AddPoint(myMoneyPoint);
        }
        myMoneyPoint.Init(myRecorder.GetTop1Alive());
    }
}

/// <summary>Shows the exit.</summary>
public sealed class NoviceTrainingMiniMapManager : EntityMiniMapManager<MiniMapNoviceTrainingOutGatePoint>
{
    public SceneObject myOutGateMinimapPrefab;

    protected override SceneObject? GetTemplate(GameEntity entity) => entity is ExitEntity ? myOutGateMinimapPrefab : null;
    protected override void Bind(MiniMapNoviceTrainingOutGatePoint point, GameEntity entity) => point.Init(entity.GameObject!.Obj);
}

/// <summary>Shows the top star carrier of the team that has enough stars to win.</summary>
public sealed class TeamStarMinimapManager : GameUIBase
{
    public SceneObject myPointPrefabMe, myPointPrefabEnemy;

    MinimapStarPoint? myPoint;

    public override void Init()
    {
        base.Init();
        if (MeManager.MainGame is not GameTeamStar game) return;
        this.Listen(game, nameof(game.OnStarCompleteUpdate), Game_OnStarCompleteUpdate);
        Game_OnStarCompleteUpdate(game.CompleteCharacterId);
    }

    void Game_OnStarCompleteUpdate(int characterId)
    {
        if (myPoint.IsAlive()) MiniMapUI.Instance!.RemovePoint(myPoint);
        myPoint = null;
        if (MeManager.MainGame!.Find<CharacterEntity>(characterId) is not { } character) return;
        var template = character.Faction == MeManager.Faction ? myPointPrefabMe : myPointPrefabEnemy;
        myPoint = template.Copy<MinimapStarPoint>();
        MiniMapUI.Instance!.AddPoint(myPoint);
    }
}
