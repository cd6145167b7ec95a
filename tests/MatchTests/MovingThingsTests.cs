using System.Numerics;
using Client;
using ClientTests.Services;
using Common;
using Server;

namespace MatchTests;

/// <summary>What moves over the maps: everybody sees it where the server has it, whatever the network does.</summary>
public class MovingThingsTests
{
    [Theory]
    [InlineData(0), InlineData(133)]
    public void The_train_is_seen_where_it_is_also_after_a_cut(int delay)
    {
        using var game = Enter(14, delay);
        var train = Thing<PatrolSkillEntity>(game);
        Compare(0.8f);
        Match(game).Agenda.Soon(() => Match(game).Hits.Hurt(train, null, 100));
        game.Run(2);
        var stopped = train.Pos;
        Assert.Equal((true, true), (Shown().Die, Shown().Paused));
        Compare(0.8f, looks: 4);
        Assert.Equal(stopped, train.Pos);
        // Repaired while nobody sees it.
        game.Network.IsCut = true;
        game.Run(14);
        game.Network.IsCut = false;
        game.Run(6);
        Assert.Equal((false, false), (Shown().Die, Shown().Paused));
        Compare(0.8f);
        Assert.Empty(game.Errors.Where(error => error.Contains("Exception")));

        PatrolSkillEntity Shown() => (PatrolSkillEntity)GameObjectManager.Instance!.GetObject(train.Id)!.myEntity!;

        void Compare(float most, int looks = 20)
        {
            for (var i = 0; i < looks; i++)
            {
                game.Run(0.25);
                Assert.InRange(Vector3.Distance(train.Pos, GameObjectManager.Instance!.GetObject(train.Id)!.Obj.Position), 0, most);
            }
        }
    }

    [Fact]
    public void The_train_hurries_when_somebody_is_ahead_and_knows_no_friends()
    {
        using var game = Enter(14);
        var (match, train) = (Match(game), Thing<PatrolSkillEntity>(game));
        var toys = match.Seats.Players.Select(player => player.Character!).ToList();
        Assert.False(train.Rush);
        // Straight ahead of it, two beside each other and one well beside the rails.
        var rails = train.PlaceAt(train.WayAfter(TimeManager.Instance.CalcTimeElapsed(train.StartTime) + 1.5f));
        match.Agenda.Soon(() =>
        {
            match.Movement.Put(toys[0], rails.Pos);
            match.Movement.Put(toys[1], rails.Pos + Base.Space.Rotate(rails.Rot, new(1.4f, 0, 0)));
        });
        game.Run(0.2);
        Assert.True(train.Rush);
        game.Run(1.5);
        Assert.InRange(CharacterEntity.FullHp - toys[0].Hp, 1, CharacterEntity.FullHp / 3);
        Assert.Equal(CharacterEntity.FullHp, toys[1].Hp);
        Assert.InRange(Vector3.Distance(rails.Pos, toys[0].Pos), 0.5f, 2);
        game.Run(3);
        Assert.False(train.Rush);
    }

    static RunningGame Enter(int mode, int delay = 0)
    {
        var game = new RunningGame(robots: RobotMood.Rest);
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000, [PlayerItemType.Score] = 20 });
        game.Run(1);
        game.Network.Delay = TimeSpan.FromMilliseconds(delay);
        game.Play(mode);
        game.Run(3);
        return game;
    }

    static Server.Match Match(RunningGame game) => game.Server.Matches.Running[^1];
    static T Thing<T>(RunningGame game) where T : GameEntity => Match(game).Game.EntityDict.Values.OfType<T>().First();
}
