using Common;

namespace Client;

/// <summary>The people round the sample player, what they say, and what the server tells.</summary>
public sealed class SampleNeighbours
{
    public List<Neighbour> People = [];
    public List<ChatMessageInfo> Talk = [];
    public List<Notice> Notices = [];

    public sealed class Neighbour
    {
        public Player Player = new();

        /// <summary>Whether he follows the sample player, and the sample player him.</summary>
        public bool Follows, IsFollowed;
    }

    public static SampleNeighbours Load()
    {
        var around = new SampleReader().Read<SampleNeighbours>("neighbours");
        foreach (var neighbour in around.People) SampleState.Complete(neighbour.Player);
        // One a minute, the last one just now.
        foreach (var (ago, line) in around.Talk.AsEnumerable().Reverse().Index())
        {
            var speaker = around.People.Find(neighbour => neighbour.Player.Id == line.PlayerId)!.Player;
            (line.Name, line.Icon, line.Rank) = (speaker.Name, speaker.Icon, speaker.Rank);
            line.ChannelId = ChatChannelManager.WorldChannel;
            line.Time = TimeManager.Instance.GetTime() - (ago + 1) * 60_000;
        }
        return around;
    }
}
