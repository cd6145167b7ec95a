using Common;

namespace Client;

/// <summary>The players around the sample player, their chat messages, and the notices of the server.</summary>
public sealed class SampleNeighbours
{
    public List<Neighbour> People = [];
    public List<ChatMessageInfo> Talk = [];
    public List<Notice> Notices = [];

    public sealed class Neighbour
    {
        public Player Player = new();

        /// <summary>Whether this player follows, or is followed by, the sample player.</summary>
        public bool Follows, IsFollowed;
    }

    public static SampleNeighbours Load()
    {
        var neighbours = new SampleReader().Read<SampleNeighbours>("neighbours");
        foreach (var neighbour in neighbours.People) SampleState.SetDerivedValues(neighbour.Player);
        // The last message is one minute old, and each earlier one is a minute older.
        foreach (var (index, message) in neighbours.Talk.AsEnumerable().Reverse().Index())
        {
            var speaker = neighbours.People.Find(neighbour => neighbour.Player.Id == message.PlayerId)!.Player;
            (message.Name, message.Icon, message.Rank) = (speaker.Name, speaker.Icon, speaker.Rank);
            message.ChannelId = ChatChannelManager.WorldChannel;
            message.Time = TimeManager.Instance.GetTime() - (index + 1) * 60_000;
        }
        return neighbours;
    }
}
