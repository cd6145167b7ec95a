namespace Common;

/// <summary>Request to remove a player.</summary>
public class AAADestroyRequest : AAARequestData
{
    public int PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request to log in a robot.</summary>
public class AAARobotConnectRequest : AAARequestData
{
    public string UserName, NickName, Icon;
    public bool Hide;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref UserName);
        w.String(ref NickName);
        w.String(ref Icon);
        w.Bool(ref Hide);
    }
}

/// <summary>Request to push a message to all players.</summary>
public class AAABroadcastRequest : AAARequestData
{
    public int MsgType;
    public MessageData? MsgData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref MsgType);
        w.ExactRecord(ref MsgData);
    }
}

/// <summary>Request to give chests to all players.</summary>
public class AAABroadcastRewardRequest : AAARequestData
{
    public int RewardChestId, Chest;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref RewardChestId);
        w.Byte(ref Chest);
    }
}
