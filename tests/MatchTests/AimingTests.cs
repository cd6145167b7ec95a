using Client;
using ClientTests.Services;
using Common;
using Engine;
using Server;

namespace MatchTests;

public enum Aiming { Tapped, Held, Dragged }

/// <summary>Matches among robots, played with keys and mouse by somebody who sees late.</summary>
public sealed class AimingTests
{
    /// <summary>So many per cent are chance in so few matches.</summary>
    const int Blur = 12;

    const int Matches = 2, LongestMatch = 240;

    /// <param name="share">Per cent of his tries that hit, in eight matches.</param>
    [Theory(Explicit = true)]
    [InlineData(Key.H, Aiming.Tapped, 75)]
    [InlineData(Key.H, Aiming.Held, 75)]
    [InlineData(Key.H, Aiming.Dragged, 76)]
    [InlineData(Key.J, Aiming.Tapped, 45)]
    [InlineData(Key.J, Aiming.Held, 50)]
    [InlineData(Key.J, Aiming.Dragged, 43)]
    public void Whoever_sees_late_hits_whom_he_means(Key key, Aiming way, int share)
    {
        using var game = new RunningGame(robots: RobotBehaviour.Fight);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        var (tries, hits) = (0, 0);
        for (var i = 0; i < Matches; i++)
        {
            game.Play(10, toy: 110);
            var player = new LatePlayer(game.Match, key, way);
            for (var left = LongestMatch * PracticeServer.StepsPerSecond; left > 0 && !player.Match.Game.End; left--)
            {
                game.Run(1.0 / PracticeServer.StepsPerSecond);
                player.Step();
            }
            player.LetGo();
            tries += player.Tries;
            hits += player.Hits;
            game.Server.Win(MeManager.Instance.PlayerId);
            game.SeeResult();
            game.Run(1);
        }
        var result = $"{key} {way}: {100 * hits / tries} % of {tries}";
        TestContext.Current.SendDiagnosticMessage(result);
        Assert.True(100 * hits / tries >= share - Blur, result);
        Assert.Empty(game.Errors);
    }
}
