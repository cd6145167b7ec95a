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
        FollowedPlayers.EnsureLoaded();
        Refresh();
    }

    protected override void WhenCreated()
    {
        myButton.Clicked += () => FriendsUtils.Follow(myPlayerId);
        this.Listen(typeof(FollowedPlayers), nameof(FollowedPlayers.OnChanged), Refresh);
    }

    void Refresh() => myButton.Obj.Active = FollowedPlayers.IsStranger(myPlayerId);
}
