namespace Common;

/// <summary>The action of a character that hides in a patch of grass.</summary>
public class GrassHideActionEntity() : CharacterActionEntity(MyActionType.GrassHide)
{
    public int GrassId;

    public override void Hold(ActingEntity entity) => GetGrass(entity)?.Enter((CharacterEntity)entity);
    public override void Release(ActingEntity entity) => GetGrass(entity)?.Leave((CharacterEntity)entity);

    GrassEntity? GetGrass(ActingEntity entity) => entity.Game?.Find<GrassEntity>(GrassId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GrassId);
    }
}
