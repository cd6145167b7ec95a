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
