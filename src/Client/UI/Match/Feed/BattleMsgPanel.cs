using System.Collections;
using Engine;

namespace Client;

/// <summary>The line for all: one message after the other, each for a few seconds.</summary>
[StartOrder(HudOrder.FeedPanel)]
public sealed class BattleMsgPanel : Component
{
    sealed record BattleMsg(int Priority, Func<string?> Msg);

    readonly LinkedList<BattleMsg> myMsgList = [];
    Routine? myShowing;
    bool myPaused;

    public SceneObject myBackground;
    public Text myText;

    /// <summary>Seconds that each message shows.</summary>
    public float myTime = 3;

    public static BattleMsgPanel? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        if (BattleMsgManager.Instance is { } manager) this.Listen(manager, nameof(manager.OnShowMsg), HandleOnShowMsg);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Makes room for something else. What comes meanwhile waits.</summary>
    public void Pause()
    {
        myPaused = true;
        myShowing?.Stop();
        myBackground.Active = false;
    }

    public void Restart()
    {
        myPaused = false;
        ShowNext();
    }

    /// <param name="priority">0 waits for its turn. An urgent one takes the first place, if none there is more urgent.</param>
    void HandleOnShowMsg(Func<string?> text, int priority)
    {
        var message = new BattleMsg(priority, text);
        if (priority < 1 || myMsgList.First is not { Value: var first }) myMsgList.AddLast(message);
        else if (priority >= first.Priority)
        {
            if (first.Priority != 0) myMsgList.RemoveFirst();
            myMsgList.AddFirst(message);
        }
        if (!myPaused) ShowNext();
    }

    void ShowNext()
    {
        if (myShowing is not { IsRunning: true }) myShowing = Run(Show());
    }

    IEnumerator Show()
    {
        while (myMsgList.First is { Value: var message })
        {
            myMsgList.RemoveFirst();
            if (message.Msg() is not { } words) continue;
            myBackground.Active = true;
            myText.Content = words;
            yield return Wait.Seconds(myTime);
            myBackground.Active = false;
        }
    }
}

/// <summary>What concerns the player himself: each line for itself, several at once.</summary>
[StartOrder(HudOrder.FeedPanel)]
public sealed class BattleMeMsgPanel : Component
{
    public SceneObject mySlot, myTextPrefab;
    public float myTime = 2;

    public static BattleMeMsgPanel? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    protected override void WhenStarted()
    {
        if (BattleMsgManager.Instance is { } manager) this.Listen(manager, nameof(manager.OnShowMeMsg), HandleOnShowMeMsg);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void HandleOnShowMeMsg(string text)
    {
        var line = UIUtils.Instantiate(myTextPrefab, mySlot);
        line.FindInChildren<Text>()!.Content = text;
        line.Destroy(myTime);
    }
}
