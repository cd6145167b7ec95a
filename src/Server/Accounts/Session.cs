using Common;

namespace Server;

/// <summary>A player who has logged in. A session outlives a lost connection for a while, in case the player comes back.</summary>
sealed class Session(int playerId, int cookie, int handle, DataStore store, Outbox outbox)
{
    const int MaxReplayedMessages = 1000;

    /// <summary>
    /// Events that are sent again after a lost connection. Most other messages change the player's record or team, which are then sent as a
    /// whole.
    /// </summary>
    static readonly HashSet<int> replayedMessages =
    [
        MsgType.CHAT_MESSAGE_ADD, MsgType.CHAT_UNSCRIBE, MsgType.NOTICE_ADD, MsgType.NOTICE_REMOVE, MsgType.PLAYER_BE_INVITE_GAME,
        MsgType.PLAYER_AWARD, MsgType.PLAYER_PUNISH,
    ];

    readonly List<(long Time, int MsgType, MessageData? Message)> recentMessages = [];
    long lastUpdateTime;
    Link? link, lastLink;

    public int Id => playerId;

    /// <summary>The secret number that identifies the player on each new connection.</summary>
    public int Cookie => cookie;

    /// <summary>The address to which the player's requests are sent.</summary>
    public int Handle => handle;

    /// <summary>When the connection was lost, or when the player logged in.</summary>
    public long LostAt { get; private set; } = Host.Current.Time.GetTimestamp();

    public TimeSpan Absence => link != null ? TimeSpan.Zero : Host.Current.Time.GetElapsedTime(LostAt);

    public Account Account => store.Accounts.Find(playerId)!;
    public Player Player => Account.Player;

    /// <summary>Returns the player's record for editing, so that the changes are saved.</summary>
    public Player EditPlayer()
    {
        lastUpdateTime = Host.Current.Time.GetTimestamp();
        return store.Accounts.Edit(playerId).Player;
    }

    public Link? Link
    {
        get => link;
        set
        {
            if (link != null)
            {
                link.Session = null;
                lastLink = link;
            }
            link = value;
            if (link != null) (link.Session, link.Owner) = (this, Player);
            else LostAt = Host.Current.Time.GetTimestamp();
        }
    }

    /// <summary>The request that is being handled, for handlers that answer it later.</summary>
    public Call CurrentCall { get; set; }

    /// <summary>The chat channels that the player has subscribed to.</summary>
    public HashSet<uint> Channels { get; } = [];

    /// <summary>When the player last wrote in each channel, including the session that this one replaces.</summary>
    public Dictionary<uint, long> LastWritten { get; init; } = [];

    public void Push(int msgType, MessageData? message = null)
    {
        lastUpdateTime = Host.Current.Time.GetTimestamp();
        var isKicked = message is TeamKickMsg kick && kick.PlayerId == playerId;
        if (isKicked || replayedMessages.Contains(msgType))
        {
            if (link != null) recentMessages.RemoveAll(sent => link.HasDelivered(sent.Time));
            if (recentMessages.Count < MaxReplayedMessages) recentMessages.Add((lastUpdateTime, msgType, message));
        }
        if (link != null) outbox.Push(link, msgType, message);
    }

    /// <summary>Creates the reply to a login, which tells the client where to connect with its cookie.</summary>
    public AAALoginResponse CreateLoginResponse(string ip, int port) => new()
    {
        Ip = ip, Port = port, ManagerHandle = ServiceHandles.PlayerManager,
        PlayerId = playerId, Cookie = cookie,
    };

    /// <summary>Sends the player's whole record. This makes the client forget its team, which has to be sent again afterwards.</summary>
    public void SendRecord(bool enterLobby) =>
        Push(MsgType.PLAYER_CONNECT, new PlayerConnectMsg { Handle = handle, Player = Player, EnterLobby = enterLobby });

    /// <summary>Sends the player's record without some prizes, because the client is about to add them itself.</summary>
    /// <param name="rank">
    /// The rank without the prizes. The stars alone don't determine it: a full rank is kept until the next star is won.
    /// </param>
    public void SendRecordWithout(IReadOnlyDictionary<PlayerItemType, int> prizes, int rank)
    {
        var record = (Player)Player.Clone()!;
        foreach (var (type, amount) in prizes) record.PlayerItemSet(type, record.PlayerItemGet(type) - amount);
        record.Rank = rank;
        Push(MsgType.PLAYER_CONNECT, new PlayerConnectMsg { Handle = handle, Player = record, EnterLobby = false });
    }

    /// <summary>
    /// Sends everything that may have been lost with the player's last connection: first the events, then the current record.
    /// </summary>
    /// <returns>Whether anything may have been lost.</returns>
    public bool ResendMissed()
    {
        if (lastLink?.HasDelivered(lastUpdateTime) == true) return false;
        var missed = recentMessages.FindAll(sent => lastLink?.HasDelivered(sent.Time) != true);
        recentMessages.Clear();
        foreach (var (_, msgType, message) in missed) Push(msgType, message);
        SendRecord(enterLobby: false);
        return true;
    }
}
