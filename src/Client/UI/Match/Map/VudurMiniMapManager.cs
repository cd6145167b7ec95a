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

    protected override SceneObject? GetTemplate(GameEntity entity)
    {
        var i = myClassIdList.IndexOf(entity.Info.ClassId);
        return i < 0 ? null : myPointPrefabList[i];
    }

    protected override void Bind(GlobalMiniMapPoint point, GameEntity entity) => point.Init(entity);
}
