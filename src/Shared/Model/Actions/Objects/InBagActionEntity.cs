/*
 * Puts an entity into a character's bag when the action begins and takes it out when it ends.
 */
namespace Common;

/// <summary>The action of an entity that is in a character's bag.</summary>
public class InBagActionEntity() : ActionEntity(MyActionType.EntityInBag)
{
    public int CharacterId, BagIndex;

    public override void Begin(ActingEntity entity) => GetOwner(entity)?.AddToBag(entity, BagIndex);
    public override void End(ActingEntity entity) => GetOwner(entity)?.RemoveInBag(BagIndex, entity.Id);

    /// <summary>
    /// Without a Game the result is null, and Begin and End then do nothing.
    /// </summary>
    CharacterEntity? GetOwner(ActingEntity entity) => entity.Game?.Find<CharacterEntity>(CharacterId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Byte(ref BagIndex);
    }
}
