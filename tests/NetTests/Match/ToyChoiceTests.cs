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
        var anna = LobbyTests.Grown(world, "anna");
        int Plays(int asksFor = 0, int mode = 10)
        {
            Assert.Equal(0, anna.Do(ReqType.PLAYER_START_GAME, new PlayerStartGameRequest { GameClassId = mode, CharacterClassId = asksFor }));
            var toy = world.Matches[^1].Seats.People.Single().Seat.CharacterClassId;
            anna.Get<PlayerExitGameResponse>(ReqType.PLAYER_EXIT_GAME);
            return toy;
        }
        int Ask(int request, int id) => anna.Do(request, request == ReqType.PLAYER_COLLECTION_ACTIVE ? new PlayerCollectionActiveRequest { Id = id } : new IntRequest { Val = id });

        Assert.Equal(Mop, Plays());
        Assert.Equal(ErrCode.PLAYER_COLLECTION_NOT_OWN, Ask(ReqType.PLAYER_COLLECTION_EQUIP, Yolk));
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_ACTIVE, Yolk));
        Assert.Equal(Yolk, Plays());
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_ACTIVE, Sailor));
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_EQUIP, Mop));
        Assert.Equal(Mop, Plays());
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_EQUIP, Sailor));
        Assert.Equal(Sailor, Plays(asksFor: Toastie));
        // Practice lends everybody the same toy.
        Plays(asksFor: Mop, mode: Const.GAME_TRAINING_CLASS_ID);
        Assert.Equal(Sailor, Plays());

        world.KillServer();
        anna.LogIn();
        Assert.Equal((Yolk, Sailor), (anna.Player!.CharacterClassId, Plays()));
        // Without the look he is as he came.
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_EQUIP, Yolk));
        Assert.Equal(Yolk, Plays());

        // A look is no way round the price of its toy.
        Assert.Equal(0, Ask(ReqType.PLAYER_COLLECTION_ACTIVE, TreeFrog));
        Assert.Equal(ErrCode.GAME_CHARACTER_NOT_ACTIVED, MatchClient.Start(anna).Ask(ReqType.GAME_CHANGE_CHARACTER, new IntRequest { Val = TreeFrog }).Code);
    }

    [Fact]
    public void Whoever_changes_his_toy_in_a_room_is_seen_with_it_by_the_others()
    {
        using var world = new TestWorld("anna", "ben");
        var (anna, ben) = (LobbyTests.Grown(world, "anna"), LobbyTests.Grown(world, "ben"));
        LobbyTests.TeamUp(anna, ben);
        Assert.Equal(0, ben.Do(ReqType.PLAYER_COLLECTION_ACTIVE, new PlayerCollectionActiveRequest { Id = Toastie }));
        var (hers, his) = LobbyTests.StartMatch(anna, ben);
        Assert.Equal(Toastie, ((CharacterEntity)hers.Game.GetEntity(his.Me!.Id)!).Info.ClassId);
    }
}
