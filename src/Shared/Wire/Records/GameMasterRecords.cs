namespace Common;

/// <summary>Request to end a match immediately.</summary>
public class GMPlayerForceDestroyGameRequest : PlayerRequestData
{
    public int GameId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
    }
}

/// <summary>Request to give items to a player who is on another player server.</summary>
public class GMPlayerAddPropRequest : AAAPlayerTransferRequest
{
    public PlayerAwardRequest? Award;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Award);
    }
}
