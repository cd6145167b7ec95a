using Common;
using Engine;

namespace Client;

/// <summary>
/// Counts the operations that the player has to wait for: requests, connection attempts and the entry into a match. Input is blocked while
/// there are any.
/// </summary>
public sealed class UserOperateBlockManager : Component
{
    enum Goal { Account, Player, Game, Match }

    /// <summary>
    /// The connections that are being opened and the match that is being entered. Each blocks input only once, even after several attempts.
    /// </summary>
    readonly HashSet<Goal> pendingGoals = [];

    int myBlockCount;

    /// <summary>The number of unanswered requests. Reset when the connection is lost, because their responses never arrive.</summary>
    int pendingRequestCount;

    public static UserOperateBlockManager Instance { get; private set; } = null!;

    public event Action? OnBlockerStart, OnBlockerEnd;

    public bool Block => myBlockCount > 0;

    /// <summary>Whether the client is entering a match whose data hasn't arrived yet.</summary>
    public static bool IsEnteringMatch => ConnectManager.Instance.GameStatus != GameConnectStatus.NoneLink && MeManager.MainGame == null;

    public void AddBlock()
    {
        myBlockCount++;
        LogUtils.Info($"AddBlock, blockCount: {myBlockCount}");
        if (myBlockCount == 1) OnBlockerStart?.Invoke();
    }

    public void RemoveBlock()
    {
        if (myBlockCount < 1) return;
        myBlockCount--;
        LogUtils.Info($"RemoveBlock, blockCount: {myBlockCount}");
        if (myBlockCount == 0) OnBlockerEnd?.Invoke();
    }

    public void ResetBlock()
    {
        (myBlockCount, pendingRequestCount) = (0, 0);
        pendingGoals.Clear();
        OnBlockerEnd?.Invoke();
    }

    /// <summary>Blocks input until the player has entered the match or entering has failed.</summary>
    public void BeginMatchEntry() => Begin(Goal.Match, 0);
    public void EndMatchEntry() => End(Goal.Match);

    protected override void WhenCreated()
    {
        Instance = this;
        Focus.IsBusy = static () => Instance.Block;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnRpc), HandleOnRpc);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnRpcResponse), HandleOnRpcResponse);
        var manager = ConnectManager.Instance;
        this.Listen(manager, nameof(manager.OnLinkAAA), HandleOnLinkAAA);
        this.Listen(manager, nameof(manager.OnAAALinked), HandleOnAAALinked);
        this.Listen(manager, nameof(manager.OnAAALinkFailed), HandleOnAAALinked);
        this.Listen(manager, nameof(manager.OnAAALinkError), ForgetRequests);
        this.Listen(manager, nameof(manager.OnPlayerLinkError), ForgetRequests);
        this.Listen(manager, nameof(manager.OnLinkPlayer), HandleOnLinkPlayer);
        this.Listen(manager, nameof(manager.OnPlayerLinked), HandleOnPlayerLinked);
        this.Listen(manager, nameof(manager.OnPlayerLinkFailed), HandleOnPlayerLinked);
        this.Listen(manager, nameof(manager.OnLinkGame), HandleOnLinkGame);
        this.Listen(manager, nameof(manager.OnGameLinked), HandleOnGameLinked);
        this.Listen(manager, nameof(manager.OnGameLinkFailed), HandleOnGameLinked);
        this.Listen(manager, nameof(manager.OnAnyConnectGameFailed), EndMatchEntry);
    }

    void HandleOnRpc(int reqType)
    {
        pendingRequestCount++;
        AddBlock();
    }

    void HandleOnRpcResponse(int reqType)
    {
        pendingRequestCount = Math.Max(pendingRequestCount - 1, 0);
        RemoveBlock();
    }

    void ForgetRequests()
    {
        for (; pendingRequestCount > 0; pendingRequestCount--) RemoveBlock();
    }

    void HandleOnLinkAAA(int errCount) => Begin(Goal.Account, errCount);
    void HandleOnAAALinked() => End(Goal.Account);
    void HandleOnLinkPlayer(int errCount) => Begin(Goal.Player, errCount);
    void HandleOnPlayerLinked() => End(Goal.Player);
    void HandleOnLinkGame(int errCount) => Begin(Goal.Game, errCount);
    void HandleOnGameLinked() => End(Goal.Game);

    void Begin(Goal goal, int errCount)
    {
        if (errCount <= 0 && pendingGoals.Add(goal)) AddBlock();
    }

    void End(Goal goal)
    {
        if (pendingGoals.Remove(goal)) RemoveBlock();
    }
}
