namespace Common;

/// <summary>Ends a match at once.</summary>
public class GMPlayerForceDestroyGameRequest : PlayerRequestData
{
    public int GameId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
    }
}

/// <summary>Gives items to a player of another player server.</summary>
public class GMPlayerAddPropRequest : AAAPlayerTransferRequest
{
    public PlayerAwardRequest? Award;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Award);
    }
}
