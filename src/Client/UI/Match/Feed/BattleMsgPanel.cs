using System.Collections;
using Engine;

namespace Client;

/// <summary>The message line for events that concern everybody. It shows one message at a time, each for a few seconds.</summary>
[StartOrder(HudOrder.FeedPanel)]
public sealed class BattleMsgPanel : Component
{
    sealed record BattleMsg(int Priority, string Msg);

    readonly LinkedList<BattleMsg> myMsgList = [];
    Routine? myShowing;
    bool myPaused;

    public SceneObject myBackground;
    public Text myText;

    /// <summary>Display time of each message, in seconds.</summary>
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

    /// <summary>Hides the line to make room for something else. New messages wait until <see cref="Restart"/>.</summary>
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

    /// <param name="priority">
    /// 0 adds the message to the end of the queue. A higher priority puts it at the front. If an urgent message is already there, only the
    /// message with the higher priority is kept, or the newer message if both are equal.
    /// </param>
    void HandleOnShowMsg(string text, int priority)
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
            myBackground.Active = true;
            myText.Content = message.Msg;
            yield return Wait.Seconds(myTime);
            myBackground.Active = false;
        }
    }
}
