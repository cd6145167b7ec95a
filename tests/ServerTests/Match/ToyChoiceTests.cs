/*
 * Each test changes a player's selection by buying, equipping, requesting or previewing a toy, and
 * then checks which toy the match seat, the client or a fresh login reports. Buying a toy or skin
 * also selects it, and the tests rely on that. A preview consists of a start and a change request,
 * and only a following end request makes it count.
 */
using Common;

namespace ServerTests;

/// <summary>The toy that is selected in the lobby is the one that plays, however its player gets into the match.</summary>
public class ToyChoiceTests
{
    /// <summary>
    /// Sailor is a skin of Yolk. TreeFrog is a skin whose toy Anna does not own in these tests.
    /// </summary>
    const int Mop = 110, Yolk = 100, Toastie = 120, Sailor = 4002, TreeFrog = 4301;

    [Fact]
    public void The_selected_toy_plays_in_its_selected_skin()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna");

        Assert.Equal(Mop, GetPlayedToy());
        // Equipping a toy that is not owned is refused, and the purchase in the next line both
        // unlocks and selects it.
        Assert.Equal(ErrCode.PLAYER_COLLECTION_NOT_OWN, Select(Yolk));
        Assert.Equal(0, anna.Buy(Yolk));
        Assert.Equal(Yolk, GetPlayedToy());
        Assert.Equal(0, anna.Buy(Sailor));
        Assert.Equal(0, Select(Mop));
        Assert.Equal(Mop, GetPlayedToy());
        Assert.Equal(0, Select(Sailor));
        // Anna doesn't own Toastie, so the requested toy is ignored and her selection plays. The
        // owned Mop in the next line is accepted.
        Assert.Equal(Sailor, GetPlayedToy(requestedToy: Toastie));
        Assert.Equal(Mop, GetPlayedToy(requestedToy: Mop));
        // Selects the skin again, so that the playroom check starts from a known selection that
        // differs from the Mop it requests.
        Assert.Equal(0, Select(Sailor));
        // The playroom lends everybody the same toy.
        GetPlayedToy(requestedToy: Mop, mode: Const.GAME_TRAINING_CLASS_ID);
        Assert.Equal(Sailor, GetPlayedToy());

        // Toy and skin must survive a restart of the server. The player data names the toy, Yolk,
        // while the match uses the skin, Sailor.
        world.KillServer();
        anna.LogIn();
        Assert.Equal((Yolk, Sailor), (anna.Player!.CharacterClassId, GetPlayedToy()));
        // Selecting the toy itself takes off its skin.
        Assert.Equal(0, Select(Yolk));
        Assert.Equal(Yolk, GetPlayedToy());

        // Owning a skin doesn't unlock its toy.
        Assert.Equal(0, anna.Buy(TreeFrog));
        var answer = MatchClient.Start(anna).Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = TreeFrog });
        Assert.Equal(ErrCode.GAME_CHARACTER_NOT_ACTIVED, answer.Code);

        int Select(int classId) => anna.Do(ReqType.PLAYER_COLLECTION_EQUIP, new IntRequest { Val = classId });

        // Starts a match, reads the toy from the only human seat of the newest match and leaves
        // again, so that calls can follow each other. A requested toy of 0 stands for no request.
        int GetPlayedToy(int requestedToy = 0, int mode = 10)
        {
            var request = new PlayerStartGameRequest { GameClassId = mode, CharacterClassId = requestedToy };
            Assert.Equal(0, anna.Do(ReqType.PLAYER_START_GAME, request));
            var toy = world.Matches[^1].Seats.People.Single().Info.CharacterClassId;
            anna.ExitGame();
            return toy;
        }
    }

    [Fact]
    public void A_toy_that_is_only_previewed_when_the_match_begins_is_not_selected()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatchWithYolk(world);
        // No end request follows, so the preview is still open when the match begins and Yolk
        // stays selected.
        Preview(match, Mop);
        anna.Until(() => match.Game.Started);
        Assert.Equal(Yolk, match.Me!.Info.ClassId);
        Assert.Equal(Yolk, EndMatchAndGetToy(world, anna));
    }

    [Fact]
    public void The_toy_can_be_changed_any_number_of_times_until_the_match_begins()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = StartMatchWithYolk(world);
        // Ends on a toy other than the bought Yolk, so the check after the match can tell a stored
        // change from the old selection.
        foreach (var toy in (int[])[Mop, Yolk, Mop])
        {
            Preview(match, toy);
            Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = true }).Code);
            // The confirmed toy is looked up in the client's game, which needs a moment to learn
            // of the change.
            world.Run(0.2);
            Assert.Equal(toy, match.Game.GetEntities<CharacterEntity>().Single(own => own.PlayerID == anna.Id).Info.ClassId);
        }
        Assert.Equal(Mop, EndMatchAndGetToy(world, anna));
    }

    /// <summary>Puts Anna into a match that is about to begin. She has two toys and has selected the new one.</summary>
    static (TestPlayer Anna, MatchClient Match) StartMatchWithYolk(TestWorld world)
    {
        var anna = world.NewVeteran("anna");
        Assert.Equal(0, anna.Buy(Yolk));
        var match = MatchClient.Start(anna);
        match.ConfirmToy();
        return (anna, match);
    }

    static void Preview(MatchClient match, int toy)
    {
        Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData()).Code);
        Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = toy }).Code);
    }

    /// <summary>Ends the match and returns the toy that the player has in the lobby afterwards.</summary>
    static int EndMatchAndGetToy(TestWorld world, TestPlayer player)
    {
        world.Matches[0].Complete(winner: 0);
        world.Run(0.5);
        // Logs in again to read the selection from fresh player data and not from what the client
        // remembers.
        return player.LogIn().Player!.CharacterClassId;
    }

    [Fact]
    public void The_others_see_the_toy_that_a_player_has_selected_in_the_room()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.NewVeteran("anna"), world.NewVeteran("ben"));
        anna.TeamUp(ben);
        Assert.Equal(0, ben.Buy(Toastie));
        var (annaClient, benClient) = anna.StartMatch(ben);
        // Looks up Ben's toy in Anna's game, because what she sees is what counts here.
        Assert.Equal(Toastie, benClient.ToyIn(annaClient.Game).Info.ClassId);
    }
}
