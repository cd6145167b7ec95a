using System.Numerics;
using Common;

namespace WireTests.Config;

public class JsonTests
{
    [Fact]
    public void Written_values_can_be_read_again()
    {
        var drop = new EntityAppearInfo
        {
            ClassId = 7,
            Pos = new Vector3(1.5f, 0, -2),
            Rot = new Quaternion(0, 1, 0, 0.5f),
            Tag = "a \"b\" 箱子",
        };
        var text = JsonUtils.ToJson(drop);
        Assert.Contains("""
            "Pos":{"x":1.5,"y":0,"z":-2}
            """, text);
        Assert.Equivalent(drop, JsonUtils.FromJson<EntityAppearInfo>(text));
        object?[] list = [GameType.MonsterDefence, null];
        Assert.Equal("""{"Speed":5,"5":[2,null]}""", JsonUtils.ToJson(new Dictionary<object, object> { [PropType.Speed] = 5, [5] = list }));
        Assert.Equal(new Dictionary<int, List<int>> { [3] = [1, 2] }, JsonUtils.FromJson<Dictionary<int, List<int>>>("""{"3":[1,2]}"""));
    }

    [Theory]
    [InlineData("plain", "plain"), InlineData("\"in quotes\"", "in quotes"), InlineData("\"", ""), InlineData("", "")]
    public void A_string_is_read_with_or_without_quotes(string text, string expected) =>
        Assert.Equal(expected, JsonUtils.FromJson<string>(text));
}
