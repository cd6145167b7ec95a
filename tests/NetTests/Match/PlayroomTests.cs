/*
 * Starts a match of the training class with one player in a test world and checks what sets it
 * apart: struck partners regain their health where they stood, and the exit ends the match without
 * an award. Each change is handed to the match's agenda, and the world then runs long enough for
 * it to take effect. The results are read from the server's entities and from the messages pushed
 * to the client, and the log has to stay empty.
 */
using Common;
using Server;

namespace NetTests;

/// <summary>The playroom, where weapons are tried.</summary>
public class PlayroomTests
{
    [Fact]
    public void Partners_get_up_again_and_after_three_the_way_out_is_shown()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        world.Run(3);
        var match = world.Matches[0];
        CharacterEntity[] partners = [.. match.Game.EntityDict.Values.OfType<CharacterEntity>().Where(toy => !toy.IsPlayer)];
        Assert.Equal(3, partners.Length);
        match.Agenda.Soon(() => match.Hits.Hurt(partners[0], null, 50));
        world.Run(1);
        Assert.Equal(7500, partners[0].Hp);
        world.Run(3);
        Assert.Equal(CharacterEntity.FullHp, partners[0].Hp);

        // Noted before the blows, so that the last comparison shows that nobody came back
        // somewhere else.
        var places = partners.Select(partner => partner.Pos).ToList();
        // All three fall in one job and by the player's hand, yet just one exit message may come,
        // with a count of 3.
        match.Agenda.Soon(() => Array.ForEach(partners, partner => match.Hits.Hurt(partner, match.Game.GetEntity(client.Me!.Id), 500)));
        world.Run(1);
        Assert.All(partners, partner => Assert.Equal(0, partner.Hp));
        Assert.Equal(3, Assert.Single(client.Pushed.Select(push => push.Data).OfType<GameNoviceShowExitTipMsg>()).KillCount);
        world.Run(3);
        Assert.All(partners, partner => Assert.Equal(CharacterEntity.FullHp, partner.Hp));
        Assert.Equal(places, partners.Select(partner => partner.Pos));
        Assert.Empty(world.Log);
    }

    /// <summary>Nothing is won there.</summary>
    [Fact]
    public void The_gate_leads_out()
    {
        using var world = new TestWorld();
        var client = MatchClient.Start(world.NewPlayer("anna").LogIn(), Const.GAME_TRAINING_CLASS_ID);
        var match = world.Matches[0];
        var gate = match.Game.EntityDict.Values.OfType<ExitEntity>().Single();
        match.Agenda.Soon(() => match.Movement.Put((CharacterEntity)match.Game.GetEntity(client.Me!.Id)!, gate.Pos));
        world.Run(1);
        // Single also fails if the message of the end came twice or not at all.
        Assert.Empty(client.Pushed.Select(push => push.Data).OfType<GameCompleteMsg>().Single().AwardDict);
        Assert.Empty(client.Player.Player!.DataGameRecord);
        Assert.Empty(world.Log);
    }
}
