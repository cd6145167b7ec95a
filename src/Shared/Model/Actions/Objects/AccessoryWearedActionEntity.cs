namespace Common;

/// <summary>The action of an accessory that a character wears. WearCookie identifies the character's action.</summary>
public class AccessoryWearedActionEntity() : AccessoryActionEntity(MyActionType.AccessoryWeared)
{
    public int CharacterId, WearCookie;

    public override LinkedAction? Holder => new(CharacterId, MyActionType.WearAccessory, WearCookie);

    public override void Begin(ActingEntity entity) => ((AccessoryEntity)entity).OwnerId = CharacterId;
    public override void End(ActingEntity entity) => ((AccessoryEntity)entity).OwnerId = 0;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Int32(ref WearCookie);
    }
}
