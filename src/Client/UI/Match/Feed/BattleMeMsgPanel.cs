using Engine;

namespace Client;

/// <summary>Messages that concern only the player. Each has its own line, and several can be visible at once.</summary>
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
