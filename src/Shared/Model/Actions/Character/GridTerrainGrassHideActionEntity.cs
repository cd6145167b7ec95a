namespace Common;

/// <summary>The action of a character that hides in a grass cell of the terrain.</summary>
public class GridTerrainGrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int Grid;

    public override void Hold(ActingEntity entity) => GetGrass(entity)?.Enter((CharacterEntity)entity);
    public override void Release(ActingEntity entity) => GetGrass(entity)?.Leave((CharacterEntity)entity);

    GridTerrainGrassEntity? GetGrass(ActingEntity entity) => entity.Game?.GridTerrain?.GetTerrain(Grid) as GridTerrainGrassEntity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Grid);
    }
}
