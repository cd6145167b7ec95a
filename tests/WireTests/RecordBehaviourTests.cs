/*
 * Covers two records with logic of their own. PlayerGameStyleInfo picks the style of a player's
 * next match, from ratings at first and from losing streaks later. LobbyGameManagerInfo raises
 * OnCountUpdate while it is being read if the count differs from the one it holds.
 */
using Common;

namespace WireTests;

/// <summary>The few records that do more than carry data.</summary>
public class RecordBehaviourTests
{
    /// <param name="matches">Style and rating of each match so far, all of them lost.</param>
    [Theory]
    [InlineData(GameStyle.First)]
    [InlineData(GameStyle.First, GameStyle.First, GameStyleRate.Bad)]
    [InlineData(GameStyle.Second, GameStyle.First, GameStyleRate.Good)]
    [InlineData(GameStyle.Third, GameStyle.First, GameStyleRate.Excellent)]
    [InlineData(GameStyle.Second, GameStyle.First, GameStyleRate.Good, GameStyle.Second, GameStyleRate.Bad)]
    [InlineData(GameStyle.First, GameStyle.Second, GameStyleRate.Bad, GameStyle.Second, GameStyleRate.Bad)]
    [InlineData(GameStyle.Third, GameStyle.Second, GameStyleRate.Good)]
    [InlineData(GameStyle.Normal, GameStyle.Second, GameStyleRate.Excellent)]
    [InlineData(GameStyle.Third, GameStyle.Second, GameStyleRate.Good, GameStyle.Third, GameStyleRate.Bad)]
    [InlineData(GameStyle.Second, GameStyle.Third, GameStyleRate.Bad, GameStyle.Third, GameStyleRate.Bad)]
    [InlineData(GameStyle.Normal, GameStyle.Third, GameStyleRate.Good)]
    [InlineData(GameStyle.Compensate, GameStyle.Normal, GameStyleRate.Good)]
    public void A_new_player_advances_through_the_styles_depending_on_how_well_they_play(GameStyle next, params object[] matches)
    {
        var info = new PlayerGameStyleInfo();
        // The flat argument list holds style and rating in turn, so its length must be even. Good
        // moves one style up and Excellent two: First leads to Second or Third. One Bad match
        // repeats the style, and a second in a row leads one style down, but not below First. With
        // no matches at all, the answer is First.
        foreach (var match in matches.Chunk(2)) info.Record((GameStyle)match[0], (GameStyleRate)match[1], win: false);
        Assert.Equal(next, info.GetNextStyle(hasGuide: true));
    }

    /// <summary>
    /// At 5 matches the opening styles end, even if the last one was First. The streak that leads
    /// to Compensate grows with the matches played: 1 loss is enough at 10 matches, 2 are needed at
    /// 11, and at 21 it takes 5, as 4 still give Normal.
    /// </summary>
    [Theory]
    [InlineData(4, 0, GameStyle.First, GameStyle.First)]
    [InlineData(5, 0, GameStyle.First, GameStyle.Normal)]
    [InlineData(10, 0, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(10, 1, GameStyle.Normal, GameStyle.Compensate)]
    [InlineData(11, 1, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(11, 2, GameStyle.Compensate, GameStyle.Compensate)]
    [InlineData(21, 4, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(21, 5, GameStyle.Normal, GameStyle.Compensate)]
    public void Later_only_a_losing_streak_leads_to_another_style(int played, int lost, GameStyle last, GameStyle next)
    {
        // The counters are set directly, without Record, so that long histories need no replay.
        // Index 0 of LastGameStyle holds the latest style.
        var info = new PlayerGameStyleInfo { PlayCount = played, ConLoseCount = lost, LastGameStyle = { [0] = last } };
        Assert.Equal(next, info.GetNextStyle(hasGuide: true));
    }

    [Fact]
    public void A_node_raises_an_event_when_reading_changes_its_count()
    {
        using var writer = new MyBinaryWriter();
        // Ip needs a value, even an empty one, because a record with a null string cannot be
        // written.
        new LobbyGameManagerInfo { Ip = "", Count = 3 }.Serialize(writer);
        var node = new LobbyGameManagerInfo();
        var eventCount = 0;
        node.OnCountUpdate += _ => eventCount++;
        // Both passes read the same bytes from the start into one node. The first changes the
        // count from 0 to 3 and raises the event; the second finds 3 already there and stays
        // silent.
        for (var i = 0; i < 2; i++) node.DeSerialize(new MyBinaryReader(writer.WrittenSpan.ToArray()));
        Assert.Equal(3, node.Count);
        Assert.Equal(1, eventCount);
    }
}
