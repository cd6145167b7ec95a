/*
 * Puts an accessory on a character in two separate pairs of steps: Begin and End maintain the list
 * of worn ids, while Hold and Release add and remove the accessory's properties.
 */
namespace Common;

public class WearAccessoryActionEntity() : CharacterActionEntity(MyActionType.WearAccessory)
{
    public int AccessoryId;

    public override LinkedAction? Held => new(AccessoryId, MyActionType.AccessoryWeared);

    public override void Hold(ActingEntity entity)
    {
        var character = (CharacterEntity)entity;
        // Removing first keeps the accessory from counting twice if Hold runs again without a
        // Release.
        character.RemoveAccessoryProp(AccessoryId);
        // The properties passed are null if the accessory can't be found.
        character.AddAccessoryProp(AccessoryId, character.Game?.Find<AccessoryEntity>(AccessoryId)?.AccessoryInfo.PropDict);
    }

    public override void Release(ActingEntity entity) => ((CharacterEntity)entity).RemoveAccessoryProp(AccessoryId);
    public override void Begin(ActingEntity entity) => ((CharacterEntity)entity).AccessoryList.Add(AccessoryId);
    public override void End(ActingEntity entity) => ((CharacterEntity)entity).AccessoryList.Remove(AccessoryId);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref AccessoryId);
    }
}
