/*
 * Decides which entities get a point on the mini map, and what it follows. The base class calls
 * GetTemplate for each entity, at Init and whenever one is added. Null means no point; otherwise
 * the template is copied and Bind gives the copy its target.
 */
using Common;
using Engine;

namespace Client;

/// <summary>Shows the bomb and the tool to disarm it, each to the team that needs it.</summary>
public sealed class C4MiniMapManager : EntityMiniMapManager<MiniMapC4Point>
{
    public SceneObject myC4MinimapPrefab, myToolMinimapPrefab;

    protected override SceneObject? GetTemplate(GameEntity entity)
    {
        // The class ids come from the GameTeamC4 match, so in other matches no entity gets a
        // point.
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

    /// <summary>
    /// The cast holds because GetTemplate accepts only a CharacterEntity.
    /// </summary>
    protected override void Bind(MiniMapMonsterPoint point, GameEntity entity) => point.Init((CharacterEntity)entity);
}

/// <summary>Shows the exit.</summary>
public sealed class NoviceTrainingMiniMapManager : EntityMiniMapManager<MiniMapNoviceTrainingOutGatePoint>
{
    public SceneObject myOutGateMinimapPrefab;

    protected override SceneObject? GetTemplate(GameEntity entity) => entity is ExitEntity ? myOutGateMinimapPrefab : null;
    /// <summary>
    /// Reads the exit's object once, so it must exist by now.
    /// </summary>
    protected override void Bind(MiniMapNoviceTrainingOutGatePoint point, GameEntity entity) => point.Init(entity.GameObject!.Obj);
}
