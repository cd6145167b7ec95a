namespace Common;

/// <summary>A match to watch.</summary>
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

/// <summary>The match is gone from its server.</summary>
public class GameDestroyMsg : GameMessageData
{
    public int GameHandle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameHandle);
    }
}

/// <summary>The match can no longer be watched.</summary>
public class GameKickoutObserveMsg : GameMessageData
{
    public int GameHandle;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameHandle);
    }
}
