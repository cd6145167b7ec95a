namespace Common;

/// <summary>A request that concerns a character.</summary>
public class CharacterRequest : GameRequestData
{
    public int CharacterID;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterID);
    }
}
