/*
 * Plays through whole sessions in a `TestWorld` and checks what memory remains afterwards. One
 * test lets thirty players send random chat and team requests and compares the managed heap at two
 * moments. The other plays matches to their end and holds them only through weak references, so a
 * match that survives a collection must still be referenced by something else. Both also require
 * an empty server log.
 */
using System.Runtime.CompilerServices;
using Common;

namespace ServerTests;

/// <summary>Memory that the process retains. Runs alone, because other tests would fill the memory as well.</summary>
[Collection(typeof(MemoryTests)), CollectionDefinition(DisableParallelization = true)]
public class MemoryTests
{
    [Fact(Explicit = true)]
    public void Thirty_players_chat_and_change_teams_for_a_minute()
    {
        var names = Enumerable.Range(1, 30).Select(i => $"player{i}").ToArray();
        using var world = new TestWorld(names);
        world.Network.SetConditions(delay: 40, loss: 0.02);
        var players = names.Select(name => world.NewVeteran(name)).ToList();
        foreach (var player in players) player.SubscribeToChat(0);

        // The fixed seed makes each run pick the same sequence of requests.
        var random = new Random(3);
        var codes = new Dictionary<int, int>();
        long memory = 0;
        for (var second = 0; second < 60; second++)
        {
            foreach (var player in players)
            {
                var (request, data) = PickRequest(second);
                player.Send(player.Handle, request, data, CountCode);
            }
            world.Run(1);
            // Pushed messages would otherwise pile up in the test's own players and count as
            // growth.
            foreach (var player in players) player.Pushed.Clear();
            // The baseline is taken after 21 of the 60 rounds, so whatever was filled up to then
            // doesn't count.
            if (second == 20) memory = GC.GetTotalMemory(forceFullCollection: true);
        }
        world.Run(2);
        Assert.Empty(world.Log);
        // Each reply adds one to the count of its code, so a sum of 1800 means that no request
        // went unanswered.
        Assert.Equal(60 * 30, codes.Values.Sum());
        Assert.True(codes[0] > 300);
        // Only growth is limited, to 4 MiB. Shrinking by any amount passes.
        Assert.InRange(GC.GetTotalMemory(forceFullCollection: true) - memory, long.MinValue, 4 << 20);

        (int Request, RequestData Data) PickRequest(int second) => random.Next(5) switch
        {
            0 => (ReqType.PLAYER_CHAT_ADD_MESSAGE, new PlayerChatMessageRequest { Content = $"Round {second}" }),
            1 => (ReqType.PLAYER_TEAM_CREATE, new PlayerTeamCreateRequest { GameClassId = 10 }),
            2 => (ReqType.PLAYER_TEAM_JOIN, new PlayerTeamJoinRequest { TeamId = random.Next(1, 12) }),
            3 => (ReqType.PLAYER_TEAM_LEAVE, new RequestData()),
            _ => (ReqType.PLAYER_TEAM_SIT, new PlayerTeamSitRequest { Faction = 1, Index = random.Next(4) }),
        };
        void CountCode(object? reply, int code) => codes[code] = codes.GetValueOrDefault(code) + 1;
    }

    [Fact]
    public void The_server_keeps_nothing_of_a_finished_match_in_memory()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna").LogIn();
        // `ToList` plays the twelve matches here. A lazy query would play them only during the
        // assertion, after the collection.
        var matches = Enumerable.Range(0, 12).Select(_ => PlayMatch()).ToList();
        // The server keeps the last result for players who come back in time, so another match has to replace it.
        PlayMatch();
        GC.Collect();
        Assert.DoesNotContain(matches, match => match.IsAlive);
        Assert.Empty(world.Log);

        // Without inlining, the references to the client and the match vanish with this method's
        // stack frame. Inlined, they could keep the last match alive during the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        WeakReference PlayMatch()
        {
            var client = MatchClient.Start(anna);
            anna.Until(() => client.Game.Started);
            world.Run(5);
            var match = new WeakReference(world.Matches[0]);
            world.Matches[0].Execute(() => world.Matches[0].Complete(winner: 0));
            world.Run(5);
            client.Disconnect();
            world.Run(10);
            client.Close();
            Assert.Empty(world.Matches);
            return match;
        }
    }
}
