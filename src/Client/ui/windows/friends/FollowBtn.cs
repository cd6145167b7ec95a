using Engine;

namespace Client;

/// <summary>Follows the player of a row. It is there only for strangers.</summary>
public sealed class FollowBtn : Component
{
    public Button myButton;

    int myPlayerId;

    public void Init(int playerId)
    {
        myPlayerId = playerId;
        myButton.Obj.Active = false;
        Refresh();
    }

    protected override void WhenCreated() => myButton.Clicked += () => FriendsUtils.Follow(myPlayerId);

    /// <summary>A card beside the list changes it, too.</summary>
    protected override void WhenEnabled()
    {
        if (MeManager.MainPlayer is { } me) this.Listen(me, nameof(me.OnFollowersCountUpdate), (Common.Player _) => Refresh());
    }

    void Refresh()
    {
        var asked = myPlayerId;
        if (asked == MeManager.MainPlayer?.Id) return;
        OperPlayerGetRelation.DoOperation(asked, (reply, _) =>
        {
            if (this.IsAlive() && asked == myPlayerId) myButton.Obj.Active = !reply!.Val;
        }, quiet: true);
    }
}
