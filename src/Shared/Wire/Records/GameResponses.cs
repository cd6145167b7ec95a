namespace Common;

/// <summary>The action that the server has started in response to the request.</summary>
public class ActionResponse : GameResponseData
{
    public ActionEntity? Action;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Action);
    }
}

/// <summary>The action that the server has ended.</summary>
public class ActionEndResponse : GameResponseData
{
    public int ActionCookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ActionCookie);
    }
}

/// <summary>The actions of the catching character and of the caught character.</summary>
public class CatchCharacterResponse : GameResponseData
{
    public CatchCharacterActionEntity? CatchAction;
    public CatchedActionEntity? CatchedAction;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref CatchAction);
        w.Record(ref CatchedAction);
    }
}
