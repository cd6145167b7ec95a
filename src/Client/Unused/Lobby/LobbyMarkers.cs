using Common;
using Engine;

namespace Client;

/// <summary>Marks an object with a kind of friends.</summary>
public sealed class FriendStateToken : Component
{
    public FriendState myState;
}

/// <summary>Marks the details of the player.</summary>
public sealed class PlayerDetailPanel : Component;

/// <summary>Holds the team for which a toy is chosen.</summary>
public sealed class SelectCharacterGrid : Component
{
    public Team? myTeam { get; private set; }

    public void Init(Team team) => myTeam = team;
}
