namespace Common;

/// <summary>An item that a character can wear.</summary>
public class AccessoryEntity : ActingEntity
{
    /// <summary>Entity id of the character that wears it; 0 or less for none.</summary>
    public int OwnerId;

    public AccessoryInfo AccessoryInfo => (AccessoryInfo)Info;

    public override void Apply()
    {
        if (OwnerId > 0) WorldObject?.DoWear(Host.Current.World?.GetObject(OwnerId));
        base.Apply();
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref ActionHandler);
        w.Int32(ref OwnerId);
    }
}
