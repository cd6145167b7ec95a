namespace Common;

/// <summary>The state of a match that the player watches.</summary>
public class GameStartObserveMsg : GameMessageData
{
    public int Handle;
    public Game? TargetGame;
    public bool IsObserve;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Handle);
        w.Record(ref TargetGame);
        w.Bool(ref IsObserve);
    }
}

/// <summary>Sent when the match has been removed from its server.</summary>
public class GameDestroyMsg : GameMessageData
{
    public int GameHandle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameHandle);
    }
}

/// <summary>Sent when the player can no longer watch the match.</summary>
public class GameKickoutObserveMsg : GameMessageData
{
    public int GameHandle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameHandle);
    }
}
