using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Modes in which toys carry something that their side needs.</summary>
public class CarrierTests : MatchTest
{
    static void Play(int mode, params string[] names)
    {
        new SampleMatch { Mode = mode, Toys = [.. names.Select((name, i) => new SampleMatch.Toy { ClassId = 110, Name = name, Faction = i % 2, Pos = new(i, 0, 0) })] }.Enter();
        Scenes.Load("Match");
    }

    static int IdOf(string name) => Game.All<CharacterEntity>().Single(toy => toy.Name == name).Id;

    [Fact]
    public void Stars_stand_over_heads_and_in_the_rows_of_both_sides()
    {
        Play(12, "Ann", "Ben");
        Run(3 * Frame);
        var stars = ((GameTeamStar)Game).StarRecorder;
        var counts = new List<int>();
        foreach (var count in new[] { 3, 1, 4, 0 })
        {
            stars.UpdateData(new() { CharacterId = IdOf("Ben"), StarCount = count });
            counts.Add(Scenes.Find<TeamStarAttachUI>()!.mySlot.Children.Count);
        }
        Assert.Equal([3, 1, 4, 0], counts);
        stars.AddData(new() { CharacterId = IdOf("Ann"), StarCount = 2 });
        var row = Scenes.Find<TeamStarItem>()!;
        Assert.Equal(("Ann", 2f, false), (row.myNameText.Content, row.myStarSlider.Value, row.Complete));

        var timer = Scenes.Find<TeamStarCompleteTimer>()!;
        ((GameTeamStar)Game).UpdateStarComplete(IdOf("Ann"));
        Run(2.5);
        var left = (row.Complete, timer.myObj.Active, timer.myText.Content);
        ((GameTeamStar)Game).UpdateStarComplete(0);
        Assert.Equal((true, true, "13"), left);
        Assert.False(row.Complete || timer.myObj.Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Names_and_cookies_hang_together_below_the_feet_since_a_tower_stands_on_the_head()
    {
        Play(16, "Ann", "Ben", "Cat", "Dan");
        foreach (var name in new[] { "Ann", "Ben", "Cat" }) ((GameTeamMine)Game).MineRecorder.UpdateData(new() { CharacterId = IdOf(name), MineCount = 3 });
        Run(1);
        var counts = Scenes.All().Select(obj => obj.Get<TeamStarAttachUI>()).OfType<TeamStarAttachUI>().ToList();
        Assert.Equal(3, counts.Count);
        foreach (var count in counts)
        {
            var name = Scenes.All().Select(obj => obj.Get<AttachNameUI>()).Single(name => name?.myCharacter == count.myCharacter)!;
            Assert.InRange(Vector3.Distance(name.Obj.Position, count.Obj.Position), 0, 0.1f);
            Assert.True(name.Obj.Position.Y < UIUtils.WorldToUIPos(count.myCharacter!.Obj.Position).Y);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_arrow_points_to_who_of_the_others_carries_the_most_if_that_is_much()
    {
        Play(16, "Ann", "Ben", "Cat", "Dan");
        Run(3 * Frame);
        var (game, arrow) = ((GameTeamMine)Game, Scenes.Find<TeamMimeSideUI>()!.mySideUI);
        string? Followed() => arrow.myFollow?.Get<MyCharacter>()?.myCharacterEntity!.Name;
        var seen = new List<string?>();
        foreach (var (name, count) in new[] { ("Ann", 8), ("Ben", 3), ("Ben", 5), ("Dan", 5), ("Dan", 6), ("Dan", 0), ("Ben", 2) })
        {
            game.MineRecorder.UpdateData(new() { CharacterId = IdOf(name), Faction = name is "Ben" or "Dan" ? 1 : 0, MineCount = count });
            seen.Add(Followed());
        }
        Assert.Equal([null, null, "Ben", "Ben", "Dan", "Ben", null], seen);
        Assert.Empty(Errors);
    }
}
