using Common;

namespace WireTests;

/// <summary>The few records that do more than travel.</summary>
public class RecordBehaviourTests
{
    /// <param name="matches">Style and rate of each match, all lost.</param>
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
    public void A_new_player_goes_through_the_styles_as_well_as_he_plays(GameStyle next, params object[] matches)
    {
        var info = new PlayerGameStyleInfo();
        foreach (var match in matches.Chunk(2)) info.Record((GameStyle)match[0], (GameStyleRate)match[1], win: false);
        Assert.Equal(next, info.GetNextStyle(hasGuide: true));
    }

    [Theory]
    [InlineData(4, 0, GameStyle.First, GameStyle.First)]
    [InlineData(5, 0, GameStyle.First, GameStyle.Normal)]
    [InlineData(10, 0, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(10, 1, GameStyle.Normal, GameStyle.Compensate)]
    [InlineData(11, 1, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(11, 2, GameStyle.Compensate, GameStyle.Compensate)]
    [InlineData(21, 4, GameStyle.Normal, GameStyle.Normal)]
    [InlineData(21, 5, GameStyle.Normal, GameStyle.Compensate)]
    public void Later_only_who_keeps_losing_gets_another_style(int played, int lost, GameStyle last, GameStyle next)
    {
        var info = new PlayerGameStyleInfo { PlayCount = played, ConLoseCount = lost, LastGameStyle = { [0] = last } };
        Assert.Equal(next, info.GetNextStyle(hasGuide: true));
    }

    [Fact]
    public void A_node_tells_when_reading_changed_its_count()
    {
        using var writer = new MyBinaryWriter();
        new LobbyGameManagerInfo { Ip = "", Count = 3 }.Serialize(writer);
        var node = new LobbyGameManagerInfo();
        var told = 0;
        node.OnCountUpdate += _ => told++;
        for (var i = 0; i < 2; i++) node.DeSerialize(new MyBinaryReader(writer.WrittenSpan.ToArray()));
        Assert.Equal(3, node.Count);
        Assert.Equal(1, told);
    }
}
