using Common;

namespace Server;

/// <summary>A player who has logged in. He stays for a while after his link is gone, in case he comes back.</summary>
sealed class Session(int playerId, int cookie, int handle, Store store, Outbox outbox)
{
    const int MostMissed = 1000;

    readonly List<(int MsgType, MessageData? Message)> missed = [];
    Link? link;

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
    public Player Change() => store.Accounts.Change(playerId).Player;

    public Link? Link
    {
        get => link;
        set
        {
            if (link != null) link.Session = null;
            link = value;
            if (link != null) link.Session = this;
            else LostAt = Host.Current.Time.GetTimestamp();
        }
    }

    /// <summary>The chat channels that he listens to.</summary>
    public HashSet<uint> Channels { get; } = [];

    /// <summary>When he last wrote in each channel.</summary>
    public Dictionary<uint, long> LastWritten { get; } = [];

    public void Push(int msgType, MessageData? message = null)
    {
        if (link != null) outbox.Push(link, msgType, message);
        else if (missed.Count < MostMissed) missed.Add((msgType, message));
    }

    /// <summary>Tells him, now that he is back, what he has missed.</summary>
    public void PushMissed()
    {
        foreach (var (msgType, message) in missed) outbox.Push(link!, msgType, message);
        ForgetMissed();
    }

    /// <summary>Whoever gets his whole record has missed nothing.</summary>
    public void ForgetMissed() => missed.Clear();
}
