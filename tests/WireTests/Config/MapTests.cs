using System.Numerics;
using Common;

namespace WireTests.Config;

public class MapTests
{
    [Theory]
    [InlineData("SunnySquare", 8), InlineData("SlipperyPier", 8), InlineData("StarFountain", 8), InlineData("Garden", 8), InlineData("Tin", 6)]
    [InlineData("BathHouse", 8), InlineData("River", 8), InlineData("ToyBox", 4), InlineData("Playroom", 1), InlineData("Nursery", 5), InlineData("Rug", 0)]
    public void Every_shipped_map_can_be_read(string name, int starts)
    {
        var map = GameMap.Load(name);
        Assert.Equal(starts, map.Starts.Count);
    }
}
