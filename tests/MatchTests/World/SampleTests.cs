/*
 * Plays sample matches to see that they run without errors, that their events come on time and
 * that mistakes in them are reported clearly. The samples are loaded by name or built here in
 * code, with events as JSON objects, and entered through EnterSample, which also runs the match
 * for the given seconds. Further calls to Run continue from that moment, so event times count from
 * the beginning of the match.
 */
using System.Numerics;
using System.Text.Json.Nodes;
using Client;
using Common;

namespace MatchTests.World;

/// <summary>Sample matches, from which tools make screenshots of everything that can happen.</summary>
public class SampleTests : MatchTest
{
    public static TheoryData<string> Samples => [.. SampleMatch.Names.Where(name => !SampleMatch.Load(name).NeedsServer)];

    [Theory, MemberData(nameof(Samples))]
    public void Every_sample_match_can_be_played(string name)
    {
        var match = SampleMatch.Load(name);
        EnterSample(match, 2);
        Assert.Equal([], Errors);
    }

    [Fact]
    public void The_events_of_a_sample_happen_at_their_time()
    {
        // The stun lasts from 0.5 to 1.5 seconds. The checks fall at 0.4, 0.7 and 1.7, which is
        // before, during and after it, and the position set by the message at 1 is read at the
        // last of them.
        JsonObject stars = new() { ["At"] = 0.5, ["For"] = 1, ["Record"] = "StatusActionEntity", ["ActionType"] = "Stun" };
        JsonObject place = new() { ["X"] = 2, ["Z"] = -2 };
        var match = new SampleMatch
        {
            Mode = 10, Scores = [3, 5],
            Toys =
            [
                new() { ClassId = 110, Name = "Pip", Pos = new(0, 0, -3), Yaw = 90, Has = new() { ["Hp"] = 4000 } },
                new() { ClassId = 130, Name = "Tom", Pos = new(3, 0, -3), Does = [stars] },
            ],
            Happens = [new() { ["At"] = 1, ["Message"] = "MsgFixPos", ["EntityId"] = "Tom", ["Pos"] = place }],
        };
        EnterSample(match, 0.4);
        Assert.Equal((4000, 5), (Me.myCharacterEntity!.Hp, Game.FactionScoreRecorder.GetFactionScore(1)));
        Assert.False(Toy(1).myActionAgent.IsCurrentActionType(MyActionType.Stun));
        Run(0.3);
        Assert.True(Toy(1).myActionAgent.IsCurrentActionType(MyActionType.Stun));
        Run(1);
        Assert.False(Toy(1).myActionAgent.IsCurrentActionType(MyActionType.Stun));
        // The message gives no height, so Y is left out of the comparison.
        Assert.Equal(new Vector3(2, 0, -2), Toy(1).Obj.Position with { Y = 0 });
        Assert.Equal([], Errors);
    }

    [Fact]
    public void A_toy_in_a_sample_holds_a_loaded_weapon()
    {
        EnterSample(new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Pip", Weapon = 306 }] });
        Assert.Equal(Formula.FLOAT_SCALE, ((WeaponWithBullet)Me.myEquipAgent.myWeapon!).GetBullet());
    }

    [Theory]
    [InlineData("Does", """{ "Record": "SlydeActionEntity" }""", "There is no record SlydeActionEntity. Did you mean SlideActionEntity?")]
    [InlineData("Does", """{ "Record": "SlideActionEntity", "Dek": 1 }""", "SlideActionEntity has no Dek. Did you mean Dec?")]
    [InlineData("Happens", """{ "Message": "MsgFixPoz" }""", "There is no message handler MsgFixPoz. Did you mean MsgFixPos?")]
    [InlineData("Happens", """{ "Message": "MsgFixPos", "EntityId": "Tim" }""", "There is no toy or thing named Tim.")]
    public void A_mistake_in_a_sample_is_named_in_the_error(string list, string json, string expected)
    {
        var match = new SampleMatch { Mode = 10, Toys = [new() { ClassId = 110, Name = "Tom" }] };
        var events = list == "Does" ? match.Toys[0].Does : match.Happens;
        // Adding the event does not check it; the mistake comes to light when the match is
        // entered. ThrowsAny accepts any type of exception, as the wording is what counts.
        events.Add(JsonNode.Parse(json)!.AsObject());
        Assert.Contains(expected, Assert.ThrowsAny<Exception>(match.Enter).Message);
    }
}
