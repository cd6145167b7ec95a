using Common;
using Engine;

namespace Client;

/// <summary>
/// Counts what the player has to wait for: requests, links and the way into a match. While there is something, he can't press further
/// buttons.
/// </summary>
public sealed class UserOperateBlockManager : Component
{
    enum Link { Account, Player, Game }

    /// <summary>Which links are waited for. Only the first attempt of several begins the wait, and it ends once.</summary>
    readonly HashSet<Link> links = [];

    int myBlockCount;

    public static UserOperateBlockManager Instance { get; private set; } = null!;

    public event Action? OnBlockerStart, OnBlockerEnd;

    public bool Block => myBlockCount > 0;

    /// <summary>Whether a match is on its way to the player.</summary>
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
        myBlockCount = 0;
        links.Clear();
        OnBlockerEnd?.Invoke();
    }

    protected override void WhenCreated()
    {
        Instance = this;
        Focus.HasToWait = static () => Instance.Block;
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnRpc), HandleOnRpc);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnRpcResponse), HandleOnRpcResponse);
        var manager = ConnectManager.Instance;
        this.Listen(manager, nameof(manager.OnLinkAAA), HandleOnLinkAAA);
        this.Listen(manager, nameof(manager.OnAAALinked), HandleOnAAALinked);
        this.Listen(manager, nameof(manager.OnAAALinkFailed), HandleOnAAALinked);
        this.Listen(manager, nameof(manager.OnLinkPlayer), HandleOnLinkPlayer);
        this.Listen(manager, nameof(manager.OnPlayerLinked), HandleOnPlayerLinked);
        this.Listen(manager, nameof(manager.OnPlayerLinkFailed), HandleOnPlayerLinked);
        this.Listen(manager, nameof(manager.OnLinkGame), HandleOnLinkGame);
        this.Listen(manager, nameof(manager.OnGameLinked), HandleOnGameLinked);
        this.Listen(manager, nameof(manager.OnGameLinkFailed), HandleOnGameLinked);
    }

    void HandleOnRpc(int reqType) => AddBlock();
    void HandleOnRpcResponse(int reqType) => RemoveBlock();
    void HandleOnLinkAAA(int errCount) => Begin(Link.Account, errCount);
    void HandleOnAAALinked() => End(Link.Account);
    void HandleOnLinkPlayer(int errCount) => Begin(Link.Player, errCount);
    void HandleOnPlayerLinked() => End(Link.Player);
    void HandleOnLinkGame(int errCount) => Begin(Link.Game, errCount);
    void HandleOnGameLinked() => End(Link.Game);

    void Begin(Link link, int errCount)
    {
        if (errCount <= 0 && links.Add(link)) AddBlock();
    }

    void End(Link link)
    {
        if (links.Remove(link)) RemoveBlock();
    }
}
