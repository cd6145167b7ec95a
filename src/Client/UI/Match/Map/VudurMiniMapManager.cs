using Common;
using Engine;

namespace Client;

/// <summary>Shows entities of certain classes.</summary>
public sealed class VudurMiniMapManager : EntityMiniMapManager<GlobalMiniMapPoint>
{
    /// <summary>The entity classes to show.</summary>
    [EntityClass] public List<int> myClassIdList = [];

    /// <summary>Templates for the points of <see cref="myClassIdList"/>, in the same order.</summary>
    public List<SceneObject> myPointPrefabList = [];

    public static VudurMiniMapManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    protected override SceneObject? GetTemplate(GameEntity entity)
    {
        var i = myClassIdList.IndexOf(entity.Info.ClassId);
        return i < 0 ? null : myPointPrefabList[i];
    }

    protected override void Bind(GlobalMiniMapPoint point, GameEntity entity) => point.Init(entity);
}
