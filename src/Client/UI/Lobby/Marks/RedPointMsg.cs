using Common;
using Engine;

namespace Client;

/// <summary>Red point on a button that leads to something new.</summary>
public sealed class RedPointMsg : PlayerUIBase
{
    public RedPointTrigger myTrigger;

    /// <summary>Below this level, the point isn't updated.</summary>
    public int myLevelLimit;
    public Image myImage;

    protected override void WhenStarted()
    {
        base.WhenStarted();
        this.Listen(RedPointManager.Instance, nameof(RedPointManager.OnTriggerUpdate), (RedPointTrigger trigger, bool _) =>
        {
            if (trigger == myTrigger) Check();
        });
    }

    protected override void WhenEnabled() => Check();
    protected override void HandlePlayerUpdate() => Check();

    protected override void SubscribeTo(Player player)
    {
        if (myLevelLimit > 0) this.Listen(player, nameof(player.OnLevelUpdate), Check);
    }

    void Check()
    {
        if (MeManager.MainPlayer?.Level >= myLevelLimit) myImage.Enabled = RedPointManager.Instance.GetTrigger(myTrigger);
    }
}
