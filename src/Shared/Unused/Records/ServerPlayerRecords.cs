namespace Common;

public class PlayerReplaceMsg : MessageData;

/// <summary>There is an unfinished training match that the player can go back to.</summary>
public class PlayerReEnterTrainingNoviceMsg : MessageData
{
    public int ClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ClassId);
    }
}

/// <summary>A player leaves a match that is over.</summary>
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

/// <summary>Hands a message to the player server, which pushes it to a player.</summary>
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

/// <summary>Unlocks a character.</summary>
public class PlayerCharacterActiveRequest : PlayerRequestData
{
    public int CharacterClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref CharacterClassId);
    }
}

/// <summary>The player used an emoji.</summary>
public class PlayerEmojiRequest : PlayerRequestData
{
    public int EmojiId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.UInt16(ref EmojiId);
    }
}

/// <summary>The emojis that the player uses most.</summary>
public class PlayerEmojiMsg : MessageData
{
    public List<int> CommonEmojiList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref CommonEmojiList, Codecs.UInt16, CollectionOptions.CountAsByte);
    }
}

/// <summary>Tells the analytics service what the player did.</summary>
public class PlayerDCOperateRequest : PlayerRequestData
{
    public DCOperate Operate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Operate);
    }
}

/// <summary>Silences a player until a time.</summary>
public class PlayerBlockChatRequest : AAAPlayerTransferRequest
{
    public long BlockChatTime;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref BlockChatTime);
    }
}
