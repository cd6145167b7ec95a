/*
 * Sets up sample matches in which toys carry stars or cookies, and checks what the interface makes
 * of the counts. The tests feed StarRecorder or MineRecorder directly, as there is no play that
 * would earn anything, and then look up the resulting interface objects in Scenes. Play builds the
 * match and IdOf turns a toy's name into the id that the recorders expect, so Play has to come
 * first.
 */
using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Modes in which toys carry stars or cookies for their side.</summary>
public class CarrierTests : MatchTest
{
    /// <summary>
    /// Sides alternate by position in the list: with four names, Ann and Cat are on side 0, Ben and
    /// Dan on side 1. They stand one unit apart along X.
    /// </summary>
    void Play(int mode, params string[] names)
    {
        var toys = names.Select((name, i) => new SampleMatch.Toy { ClassId = 110, Name = name, Faction = i % 2, Pos = new(i, 0, 0) });
        EnterSample(new SampleMatch { Mode = mode, Toys = [.. toys] });
    }

    /// <summary>
    /// Single throws if no toy or more than one has the name, so names within a match must be
    /// unique.
    /// </summary>
    static int IdOf(string name) => Game.GetEntities<CharacterEntity>().Single(toy => toy.Name == name).Id;

    [Fact]
    public void Star_counts_show_over_heads_and_in_the_score_panel_and_enough_of_them_start_a_countdown()
    {
        Play(12, "Ann", "Ben");
        var stars = ((GameTeamStar)Game).StarRecorder;
        var counts = new List<int>();
        // The counts go down as well as up, so surplus stars have to disappear from the slot too.
        foreach (var count in new[] { 3, 1, 4, 0 })
        {
            stars.UpdateData(new() { CharacterId = IdOf("Ben"), StarCount = count });
            counts.Add(Scenes.Find<TeamStarAttachUI>()!.mySlot.Children.Count);
        }
        Assert.Equal([3, 1, 4, 0], counts);
        stars.AddData(new() { CharacterId = IdOf("Ann"), StarCount = 2 });
        var row = Scenes.Find<TeamStarItem>()!;
        Assert.Equal(("Ann", "2", 0.2f, false), (row.myNameText.Content, row.myStarText.Content, row.myStarSlider.Fraction, row.Complete));

        var timer = Scenes.Find<TeamStarCompleteTimer>()!;
        var message = Scenes.Find<GameMsgPanel>()!.myContent;
        ((GameTeamStar)Game).UpdateStarComplete(IdOf("Ann"));
        Run(2.5);
        // Read before the next call, since an id of 0 ends the countdown and resets all of this.
        var shown = (row.Complete, message.Active, timer.myObj.Active, timer.myText.Content);
        ((GameTeamStar)Game).UpdateStarComplete(0);
        Assert.Equal((true, true, true, "13"), shown);
        Assert.False(row.Complete || timer.myObj.Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Names_and_cookie_counts_stay_over_the_head_although_a_tower_stands_on_it()
    {
        Play(16, "Ann", "Ben", "Cat", "Dan");
        var cookies = ((GameTeamMine)Game).MineRecorder;
        foreach (var name in new[] { "Ann", "Ben", "Cat" }) cookies.UpdateData(new() { CharacterId = IdOf(name), MineCount = 3 });
        Run(1);
        var counts = Scenes.All<TeamStarAttachUI>(includeInactive: true).ToList();
        // Dan never got a count, so only three of the four toys have one.
        Assert.Equal(3, counts.Count);
        foreach (var count in counts)
        {
            var name = Scenes.All<AttachNameUI>(includeInactive: true).Single(name => name.myCharacter == count.myCharacter);
            Assert.InRange(Vector3.Distance(name.Obj.Position, count.Obj.Position), 0, 0.1f);
            Assert.True(name.Obj.Position.Y > UIUtils.WorldToUIPos(count.myCharacter!.Obj.Position).Y);
            Assert.True(count.mySlot.Position.Y > name.Obj.Position.Y);
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_stars_over_a_toy_do_not_jump_when_it_is_knocked_out()
    {
        // The toys stand just 0.8 apart, close enough for their names to get in each other's way.
        var toys = new[] { -5, -4.2f }.Select((x, i) => new SampleMatch.Toy { ClassId = 110, Name = $"Toy {i}", Faction = i, Pos = new(x, 0, 0) });
        EnterSample(new SampleMatch { Mode = 12, Toys = [.. toys] });
        ((GameTeamStar)Game).StarRecorder.UpdateData(new() { CharacterId = IdOf("Toy 1"), StarCount = 3 });
        Run(1);
        var stars = Scenes.Find<TeamStarAttachUI>()!;
        var before = stars.Obj.Position;
        // The name has made room for the player's own.
        Assert.NotInRange(before.Y - UIUtils.WorldToUIPos(Toy(1).Obj.Position + stars.myAttach.myOffset).Y, -10, 10);
        Do(Toy(1), new DieActionEntity { UseDefAnimation = true });
        Run(Frame);
        // One frame after the knock-out the stars may have shifted by 2 at most.
        Assert.InRange(Vector3.Distance(before, stars.Obj.Position), 0, 2);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_arrow_points_to_the_enemy_with_the_most_cookies_if_they_carry_enough()
    {
        Play(16, "Ann", "Ben", "Cat", "Dan");
        var cookies = ((GameTeamMine)Game).MineRecorder;
        var arrow = Scenes.Find<TeamMimeSideUI>()!.mySideUI;
        var targets = new List<string?>();
        // Ann's 8 don't count, being on the player's side. Ben's 3 are too few, his 5 are enough,
        // and Dan's equal 5 don't take the arrow from him. Dan's 6 do. When Dan drops to 0, Ben's
        // 5 lead again, until 2 leave nobody to point at.
        foreach (var (name, count) in new[] { ("Ann", 8), ("Ben", 3), ("Ben", 5), ("Dan", 5), ("Dan", 6), ("Dan", 0), ("Ben", 2) })
        {
            cookies.UpdateData(new() { CharacterId = IdOf(name), Faction = name is "Ben" or "Dan" ? 1 : 0, MineCount = count });
            targets.Add(arrow.myFollow?.Get<MyCharacter>()?.myCharacterEntity!.Name);
        }
        Assert.Equal([null, null, "Ben", "Ben", "Dan", "Ben", null], targets);
        Assert.Empty(Errors);
    }
}
