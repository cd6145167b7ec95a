using Common;

namespace Server;

/// <summary>What the server keeps of a player.</summary>
sealed class Account
{
    public Player Player = new();

    /// <summary>The hash of the password; see <see cref="PasswordHasher"/>. Robots have none.</summary>
    public string Password = "";

    /// <summary>For each quality, how many things he drew from chests since one of it came.</summary>
    public Dictionary<RewardQuality, int> DrawsSince = [];

    /// <summary>Whom he follows, and since when in milliseconds.</summary>
    public Dictionary<int, long> Follows = [];

    string named = "", look = "";

    /// <summary>His name as others see it at a glance. Everybody's is needed for each new name, and takes a while to find.</summary>
    public string NameLook
    {
        get
        {
            if (named != Player.Name) (named, look) = (Player.Name, TextSanitizer.GetSkeleton(Player.Name));
            return look;
        }
    }
}

/// <summary>The last lines of a chat channel.</summary>
sealed class ChatLog
{
    public List<ChatMessageInfo> Messages = [];
}

/// <summary>What a player wrote to the makers of the game.</summary>
sealed record Feedback(int PlayerId, int Option, string Text, DateTimeOffset Time);
