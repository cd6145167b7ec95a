/*
 * Checks the pushes that bring a MatchClient into a match: their order on entry, and the end of
 * the countdown that starts the game.
 */
using Common;

namespace NetTests;

/// <summary>The way into a match and out of it.</summary>
public class EntranceTests
{
    [Fact]
    public void A_client_hears_of_its_match_in_the_right_order()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn());
        // Start returns only after GAME_START_COMPLETE, so this is what came on the way in.
        // Distinct drops repeats, so the number of pushes of a kind doesn't matter.
        int[] before = [.. client.Pushed.Select(push => push.Type).Distinct()];
        Assert.Equal([MsgType.GAME_START, MsgType.GAME_GRID_TERRAIN_ENTITY_ADD, MsgType.GAME_ENTITY_ADD, MsgType.GAME_PLAYER_ADD, MsgType.GAME_START_COMPLETE], before);
        Assert.False(client.Game.Started);
        Assert.Equal(client.Player.Id, client.Me!.PlayerID);

        client.Player.Until(() => client.Game.Started);
        Assert.Equal(MsgType.GAME_WAIT_END, client.Pushed.Last(push => push.Data is not ActionMsg).Type);
        Assert.Equal([4, 4], client.Game.EntityDict.Values.OfType<CharacterEntity>().GroupBy(character => character.Faction).Select(side => side.Count()));
        Assert.Empty(world.Log);
    }
}
