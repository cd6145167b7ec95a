using Engine;

namespace Client;

/// <summary>Follows the player of its row. It is there only for strangers.</summary>
public sealed class FollowBtn : Component
{
    public Button myButton;

    int myPlayerId;

    public void Init(int playerId)
    {
        myPlayerId = playerId;
        Followed.Ask();
        Refresh();
    }

    protected override void WhenCreated()
    {
        myButton.Clicked += () => FriendsUtils.Follow(myPlayerId);
        this.Listen(typeof(Followed), nameof(Followed.OnChanged), Refresh);
    }

    void Refresh() => myButton.Obj.Active = Followed.IsStranger(myPlayerId);
}
