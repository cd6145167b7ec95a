using Common;

namespace NetTests;

/// <summary>The toy in front of the lobby is the toy that plays, whichever way leads into the match.</summary>
public class ToyChoiceTests
{
    const int Mop = 110, Yolk = 100, Toastie = 120, Sailor = 4002, TreeFrog = 4301;

    [Fact]
    public void The_chosen_toy_plays_in_its_look_whatever_else_he_does()
    {
        using var world = new TestWorld("anna");
        var anna = world.Grown("anna");

        Assert.Equal(Mop, Plays());
        Assert.Equal(ErrCode.PLAYER_COLLECTION_NOT_OWN, Choose(Yolk));
        Assert.Equal(0, anna.Buy(Yolk));
        Assert.Equal(Yolk, Plays());
        Assert.Equal(0, anna.Buy(Sailor));
        Assert.Equal(0, Choose(Mop));
        Assert.Equal(Mop, Plays());
        Assert.Equal(0, Choose(Sailor));
        Assert.Equal(Sailor, Plays(asksFor: Toastie));
        Assert.Equal(Mop, Plays(asksFor: Mop));
        Assert.Equal(0, Choose(Sailor));
        // Practice lends everybody the same toy.
        Plays(asksFor: Mop, mode: Const.GAME_TRAINING_CLASS_ID);
        Assert.Equal(Sailor, Plays());

        world.KillServer();
        anna.LogIn();
        Assert.Equal((Yolk, Sailor), (anna.Player!.CharacterClassId, Plays()));
        // Without the look he is as he came.
        Assert.Equal(0, Choose(Yolk));
        Assert.Equal(Yolk, Plays());

        // A look is no way round the price of its toy.
        Assert.Equal(0, anna.Buy(TreeFrog));
        var answer = MatchClient.Start(anna).Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = TreeFrog });
        Assert.Equal(ErrCode.GAME_CHARACTER_NOT_ACTIVED, answer.Code);

        int Choose(int thing) => anna.Do(ReqType.PLAYER_COLLECTION_EQUIP, new IntRequest { Val = thing });

        int Plays(int asksFor = 0, int mode = 10)
        {
            var wish = new PlayerStartGameRequest { GameClassId = mode, CharacterClassId = asksFor };
            Assert.Equal(0, anna.Do(ReqType.PLAYER_START_GAME, wish));
            var toy = world.Matches[^1].Seats.People.Single().Info.CharacterClassId;
            anna.ExitGame();
            return toy;
        }
    }

    [Fact]
    public void Who_still_looks_at_others_as_the_match_begins_keeps_his_own_also_afterwards()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = PlayYolk(world);
        LookAt(match, Mop);
        anna.Until(() => match.Game.Started);
        Assert.Equal(Yolk, match.Me!.Info.ClassId);
        Assert.Equal(Yolk, ToyAfterwards(world, anna));
    }

    [Fact]
    public void Until_it_begins_the_toy_can_be_changed_for_another_one_as_often_as_one_likes()
    {
        using var world = new TestWorld("anna");
        var (anna, match) = PlayYolk(world);
        foreach (var toy in (int[])[Mop, Yolk, Mop])
        {
            LookAt(match, toy);
            Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER_END, new BoolRequest { Val = true }).Code);
            world.Run(0.2);
            Assert.Equal(toy, match.Game.GetEntities<CharacterEntity>().Single(own => own.PlayerID == anna.Id).Info.ClassId);
        }
        Assert.Equal(Mop, ToyAfterwards(world, anna));
    }

    /// <summary>Anna has two toys and has chosen the new one for a match that is about to begin.</summary>
    static (LinkPlayer Anna, MatchClient Match) PlayYolk(TestWorld world)
    {
        var anna = world.Grown("anna");
        Assert.Equal(0, anna.Buy(Yolk));
        var match = MatchClient.Start(anna);
        match.Choose();
        return (anna, match);
    }

    static void LookAt(MatchClient match, int toy)
    {
        Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER_START, new GameRequestData()).Code);
        Assert.Equal(0, match.Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = toy }).Code);
    }

    /// <summary>The one that has played is the player's in the lobby, too.</summary>
    static int ToyAfterwards(TestWorld world, LinkPlayer player)
    {
        world.Matches[0].Complete(winner: 0);
        world.Run(0.5);
        return player.LogIn().Player!.CharacterClassId;
    }

    [Fact]
    public void Whoever_changes_his_toy_in_a_room_is_seen_with_it_by_the_others()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (world.Grown("anna"), world.Grown("ben"));
        anna.TeamUp(ben);
        Assert.Equal(0, ben.Buy(Toastie));
        var (hers, his) = anna.StartMatch(ben);
        Assert.Equal(Toastie, his.ToyIn(hers.Game).Info.ClassId);
    }
}
