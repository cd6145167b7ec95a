using Engine;

namespace Client;

/// <summary>A button that follows the player in its row. It is only shown for players who aren't followed yet.</summary>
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

    void Refresh() => myButton.Obj.Active = FollowedPlayers.CanFollow(myPlayerId);
}
