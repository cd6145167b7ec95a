namespace Common;

public class PlayerReplaceMsg : MessageData;

/// <summary>Sent when the player can return to an unfinished training match.</summary>
public class PlayerReEnterTrainingNoviceMsg : MessageData
{
    public int ClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ClassId);
    }
}

/// <summary>Sent when a player leaves a match that is over.</summary>
public class GameExitAfterGameEndRequest : RequestData
{
    public int GameId, PlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref GameId);
        w.Int32(ref PlayerId);
    }
}

/// <summary>Request to the player server to push a message to a player.</summary>
public class PlayerTransferRequest : PlayerRequestData
{
    public int MsgType;
    public MessageData? MsgData;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref MsgType);
        w.Record(ref MsgData);
    }
}

/// <summary>Request to unlock a character.</summary>
public class PlayerCharacterActiveRequest : PlayerRequestData
{
    public int CharacterClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref CharacterClassId);
    }
}

/// <summary>Sent when the player uses an emoji.</summary>
public class PlayerEmojiRequest : PlayerRequestData
{
    public int EmojiId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref EmojiId);
    }
}

/// <summary>The emojis that the player uses most often.</summary>
public class PlayerEmojiMsg : MessageData
{
    public List<int> CommonEmojiList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CommonEmojiList, Codecs.UInt16, CollectionOptions.CountAsByte);
    }
}

/// <summary>Reports an action of the player for analytics.</summary>
public class PlayerDCOperateRequest : PlayerRequestData
{
    public DCOperate Operate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Operate);
    }
}

/// <summary>Request to mute a player in the chat until a given time.</summary>
public class PlayerBlockChatRequest : AAAPlayerTransferRequest
{
    public long BlockChatTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref BlockChatTime);
    }
}
