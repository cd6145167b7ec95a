namespace Common;

/// <summary>An item that characters touch or pick up.</summary>
public class ItemEntity : ActingEntity
{
    /// <summary>The entity that dropped the item.</summary>
    public SourceInfo? SourceInfo;
    /// <summary>Remaining uses. They are serialised as a signed byte, so 127 at most.</summary>
    public int Amount;

    public ItemInfo ItemInfo => (ItemInfo)Info;

    /// <summary>Whether clients remove a used-up item on their own. Otherwise the server tells them to.</summary>
    public virtual bool IsRemovedByClients => false;

    /// <summary>
    /// Applies the effect of touching the item to a character. Both server and client call this, so messages only say who touched what.
    /// </summary>
    public virtual void Touch(CharacterEntity character) { }

    /// <summary>Uses the item once.</summary>
    /// <returns>Whether this was the last use.</returns>
    public bool ConsumeUse()
    {
        if (Amount <= 0) return false;
        Amount--;
        return Amount == 0;
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.ExactRecord(ref ActionHandler);
        w.Source(ref SourceInfo);
        w.SByte(ref Amount);
    }
}
