using Common;
using Engine;

namespace Client;

/// <summary>Adds points to the mini map on request, mostly for effects. The point of an entity is removed with the entity.</summary>
public class GlobalMiniMapManager : GameUIBase
{
    public static GlobalMiniMapManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        this.Listen(game, nameof(game.OnRemoveEntity), RemoveEntityHandler);
    }

    /// <param name="template">A template with a <see cref="GlobalMiniMapPoint"/>.</param>
    /// <returns>The index of the point, which is needed to remove it.</returns>
    public int AddPoint(SceneObject template, GameEntity entity) => Add(template, point => point.Init(entity));
    public int AddPoint(SceneObject template, SceneObject obj) => Add(template, point => point.Init(obj));

    public void RemovePoint(GameEntity entity) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Entity == entity);
    public void RemovePoint(SceneObject obj) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Object == obj);
    public void RemovePoint(int index) => MiniMapUI.Instance?.RemovePoint<GlobalMiniMapPoint>(point => point.Index == index);

    static int Add(SceneObject template, Action<GlobalMiniMapPoint> init)
    {
        var point = template.Copy<GlobalMiniMapPoint>();
        init(point);
        // Hide the point until the mini map has positioned it.
        point.Obj.Active = false;
        MiniMapUI.Instance!.AddPoint(point);
        return point.Index;
    }

    void RemoveEntityHandler(int id)
    {
        if (MeManager.MainGame?.GetEntity(id) is { } entity) RemovePoint(entity);
    }
}
