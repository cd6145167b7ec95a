using System.Net;
using Common;

namespace Server;

/// <summary>A player who has logged in. He stays for a while after his link is gone, in case he comes back.</summary>
sealed class Session(int playerId, int cookie, int handle, DataStore store, Outbox outbox)
{
    const int MaxReplayedMessages = 1000;

    /// <summary>What a player sees happen. All else that he is told shows in his record and his team.</summary>
    static readonly HashSet<int> events =
    [
        MsgType.CHAT_MESSAGE_ADD, MsgType.CHAT_UNSCRIBE, MsgType.NOTICE_ADD, MsgType.NOTICE_REMOVE, MsgType.PLAYER_BE_INVITE_GAME,
        MsgType.PLAYER_AWARD, MsgType.PLAYER_PUNISH,
    ];

    readonly List<(long Time, int MsgType, MessageData? Message)> recentMessages = [];
    long lastUpdate;
    Link? link, lastLink;

    public int Id => playerId;

    /// <summary>The number that proves on every link that it is he. Nobody can guess it.</summary>
    public int Cookie => cookie;

    /// <summary>The address of his requests.</summary>
    public int Handle => handle;

    /// <summary>When his link was lost, or when he logged in.</summary>
    public long LostAt { get; private set; } = Host.Current.Time.GetTimestamp();

    public TimeSpan Absence => link != null ? TimeSpan.Zero : Host.Current.Time.GetElapsedTime(LostAt);

    public Account Account => store.Accounts.Find(playerId)!;
    public Player Player => Account.Player;

    /// <summary>His record, to be changed.</summary>
    public Player EditPlayer()
    {
        lastUpdate = Host.Current.Time.GetTimestamp();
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

    /// <summary>His request that is being handled, for those who answer it later.</summary>
    public Call CurrentCall { get; set; }

    /// <summary>The chat channels that he listens to.</summary>
    public HashSet<uint> Channels { get; } = [];

    /// <summary>When he last wrote in each channel, also before he logged in anew.</summary>
    public Dictionary<uint, long> LastWritten { get; init; } = [];

    public void Push(int msgType, MessageData? message = null)
    {
        lastUpdate = Host.Current.Time.GetTimestamp();
        var isSentOut = message is TeamKickMsg kick && kick.PlayerId == playerId;
        if (isSentOut || events.Contains(msgType))
        {
            if (link != null) recentMessages.RemoveAll(said => link.HasDelivered(said.Time));
            if (recentMessages.Count < MaxReplayedMessages) recentMessages.Add((lastUpdate, msgType, message));
        }
        if (link != null) outbox.Push(link, msgType, message);
    }

    /// <summary>What a login is answered with: where he has to show his cookie.</summary>
    public AAALoginResponse CreateLoginResponse(IPEndPoint server) => new()
    {
        Ip = server.Address.ToString(), Port = server.Port, ManagerHandle = ServiceHandles.PlayerManager, PlayerId = playerId, Cookie = cookie,
    };

    /// <summary>Sends him his whole record. With it his client forgets its team.</summary>
    public void SendRecord(bool enterLobby) =>
        Push(MsgType.PLAYER_CONNECT, new PlayerConnectMsg { Handle = handle, Player = Player, EnterLobby = enterLobby });

    /// <summary>Sends him his record as it would be without some prizes, which his client is about to add.</summary>
    /// <param name="rank">Doesn't follow from the stars alone: a full rank is kept until one more comes.</param>
    public void SendRecordWithout(IReadOnlyDictionary<PlayerItemType, int> prizes, int rank)
    {
        var record = (Player)Player.Clone()!;
        foreach (var (type, amount) in prizes) record.PlayerItemSet(type, record.PlayerItemGet(type) - amount);
        record.Rank = rank;
        Push(MsgType.PLAYER_CONNECT, new PlayerConnectMsg { Handle = handle, Player = record, EnterLobby = false });
    }

    /// <summary>
    /// Tells him, now that he is back, what may have been lost with his last link: first what has happened, then how things stand.
    /// </summary>
    /// <returns>Whether there was anything.</returns>
    public bool CatchUp()
    {
        if (lastLink?.HasDelivered(lastUpdate) == true) return false;
        var missed = recentMessages.FindAll(said => lastLink?.HasDelivered(said.Time) != true);
        recentMessages.Clear();
        foreach (var (_, msgType, message) in missed) Push(msgType, message);
        SendRecord(enterLobby: false);
        return true;
    }
}
