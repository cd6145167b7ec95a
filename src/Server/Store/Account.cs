using Common;

namespace Server;

/// <summary>What the server stores about a player.</summary>
sealed class Account
{
    public Player Player = new();

    /// <summary>The hash of the password; see <see cref="PasswordHasher"/>. Robots have none.</summary>
    public string Password = "";

    /// <summary>
    /// Whether the account was registered from another machine while its name was in the list of game masters. The player may be a
    /// stranger, so the name doesn't count until the server has been started without it once.
    /// </summary>
    public bool IsUnverifiedGameMaster;

    /// <summary>For each quality, the number of draws from chests since the player last got a reward of that quality or better.</summary>
    public Dictionary<RewardQuality, int> DrawsSince = [];

    /// <summary>When this player started to follow each of the other players, in milliseconds, by their ids.</summary>
    public Dictionary<int, long> Follows = [];

    string skeletonName = "", skeleton = "";

    /// <summary>
    /// What the name looks like at a glance, to find names that could be confused. It is cached, because each new name is compared
    /// with those of all players.
    /// </summary>
    public string NameSkeleton
    {
        get
        {
            if (skeletonName != Player.Name) (skeletonName, skeleton) = (Player.Name, TextSanitizer.GetSkeleton(Player.Name));
            return skeleton;
        }
    }
}

/// <summary>The latest messages in a chat channel.</summary>
sealed class ChatLog
{
    public List<ChatMessageInfo> Messages = [];
}

/// <summary>What a player wrote to the developers.</summary>
sealed record Feedback(int PlayerId, int Option, string Text, DateTimeOffset Time);
