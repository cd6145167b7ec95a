namespace Common;

/// <summary>The player is connected: the handle that serves him, and his whole profile.</summary>
public class PlayerConnectMsg : MessageData
{
    public int Handle;
    public Player? Player;
    public bool EnterLobby = true;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Handle);
        w.Record(ref Player);
        w.Bool(ref EnterLobby);
    }
}

public class PlayerReplaceMsg : MessageData;

/// <summary>Measures the delay to the player server.</summary>
public class PlayerPingRequest : PlayerRequestData;

public class PlayerPingResponse : ResponseData;

/// <summary>Asks for a match of a game class. Style and rank travel only when they are to be used.</summary>
public class PlayerStartGameRequest : PlayerRequestData
{
    public int GameClassId;
    public int GameId = -1;
    public bool UseStyleRank;
    public GameStyle Style;
    public int Rank;
    public bool ForceNewGame;
    public int CharacterClassId, WeaponClassId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.UInt16(ref GameClassId);
        w.Int32(ref GameId);
        w.Bool(ref UseStyleRank);
        if (UseStyleRank)
        {
            w.Byte(ref Style);
            w.Byte(ref Rank);
        }
        w.Bool(ref ForceNewGame);
        w.UInt16(ref CharacterClassId);
        w.UInt16(ref WeaponClassId);
    }
}

/// <summary>Asks to watch a match, named by its id or by a player in it.</summary>
public class PlayerObserveGameRequest : PlayerRequestData
{
    public int PlayerId = -1;
    public int GameId = -1;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameId);
    }
}

/// <summary>Asks for a page of the running matches.</summary>
public class PlayerGameListRequest : PlayerRequestData
{
    public int Page;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Page);
    }
}

/// <summary>What leaving the match cost.</summary>
public class PlayerExitGameResponse : ResponseData
{
    public Dictionary<PlayerItemType, int> PunishDict = [];

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Dict(ref PunishDict, As.Byte, As.Int32, With.ByteCount | With.NoneAsEmpty);
    }
}

/// <summary>Where the player's match runs, and what he shows there to be let in.</summary>
public class LobbyStartGameMsg : MessageData
{
    public string Ip;
    public int Port, ManagerHandle, Cookie;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref ManagerHandle);
        w.Int32(ref Cookie);
    }
}

/// <summary>There is an unfinished match that the player can go back to.</summary>
public class LobbyReEnterMsg : MessageData
{
    public int ClassId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref ClassId);
    }
}

/// <summary>There is an unfinished training match that the player can go back to.</summary>
public class PlayerReEnterTrainingNoviceMsg : MessageData
{
    public int ClassId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref ClassId);
    }
}

/// <summary>Players who join the running match.</summary>
public class PlayerListMsg : MessageData
{
    public List<GamePlayerInfo?> PlayerList;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.List(ref PlayerList, As.Record, With.ByteCount);
    }
}

/// <summary>A player leaves a match that is over.</summary>
public class GameExitAfterGameEndRequest : RequestData
{
    public int GameId, PlayerId;

    public override void Fields(Wire w)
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

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref MsgType);
        w.Record(ref MsgData);
    }
}

public class PlayerChangeNameRequest : PlayerRequestData
{
    public string Name;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.String(ref Name);
    }
}

public class PlayerChangeIconRequest : PlayerRequestData
{
    public string IconName;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.String(ref IconName);
    }
}

public class PlayerChangeGenderRequest : PlayerRequestData
{
    public GenderType Gender;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Byte(ref Gender);
    }
}

/// <summary>Unlocks a character.</summary>
public class PlayerCharacterActiveRequest : PlayerRequestData
{
    public int CharacterClassId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.UInt16(ref CharacterClassId);
    }
}

/// <summary>Unlocks a piece of the collection.</summary>
public class PlayerCollectionActiveRequest : PlayerRequestData
{
    public int Id;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int32(ref Id);
    }
}

/// <summary>The player used an emoji.</summary>
public class PlayerEmojiRequest : PlayerRequestData
{
    public int EmojiId;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.UInt16(ref EmojiId);
    }
}

/// <summary>The emojis that the player uses most.</summary>
public class PlayerEmojiMsg : MessageData
{
    public List<int> CommonEmojiList = [];

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.List(ref CommonEmojiList, As.UInt16, With.ByteCount);
    }
}

/// <summary>Tells the analytics service what the player did.</summary>
public class PlayerDCOperateRequest : PlayerRequestData
{
    public DCOperate Operate;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Byte(ref Operate);
    }
}

/// <summary>Silences a player until a time.</summary>
public class PlayerBlockChatRequest : AAAPlayerTransferRequest
{
    public long BlockChatTime;

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Int64(ref BlockChatTime);
    }
}
