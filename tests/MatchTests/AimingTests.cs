using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

public enum Aiming { Tapped, Held, Dragged }

/// <summary>Measures how often a player with typical network delay hits, in matches against robots.</summary>
public sealed class AimingTests
{
    /// <summary>Tolerance in percentage points, because so few matches leave much to chance.</summary>
    const int Tolerance = 12;

    const int Matches = 2, MaxMatchSeconds = 240;

    /// <param name="hitRate">Percentage of attempts that hit, measured over at least eight matches.</param>
    [Theory(Explicit = true)]
    [InlineData(Key.H, Aiming.Tapped, 75)]
    [InlineData(Key.H, Aiming.Held, 75)]
    [InlineData(Key.H, Aiming.Dragged, 76)]
    [InlineData(Key.J, Aiming.Tapped, 45)]
    [InlineData(Key.J, Aiming.Held, 50)]
    [InlineData(Key.J, Aiming.Dragged, 34)]
    public void A_player_with_network_delay_hits_the_chosen_enemy(Key key, Aiming aiming, int hitRate)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        var (attempts, hits) = (0, 0);
        for (var i = 0; i < Matches; i++)
        {
            game.Play(10, toy: 110);
            var player = new DelayedPlayer(game.Match, key, aiming);
            for (var left = MaxMatchSeconds * PracticeServer.StepsPerSecond; left > 0 && !player.Match.Game.End; left--)
            {
                game.Run(1.0 / PracticeServer.StepsPerSecond);
                player.Step();
            }
            player.Cancel();
            attempts += player.Attempts;
            hits += player.Hits;
            game.Server.Win(MeManager.Instance.PlayerId);
            game.CloseResult();
            game.Run(1);
        }
        var result = $"{key} {aiming}: {100 * hits / attempts} % of {attempts}";
        TestContext.Current.SendDiagnosticMessage(result);
        Assert.True(100 * hits / attempts >= hitRate - Tolerance, result);
        Assert.Empty(game.Errors);
    }
}
