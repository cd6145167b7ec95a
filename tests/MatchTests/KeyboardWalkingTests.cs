/*
 * Runs a whole game in which the client's toy and the server's copy are separate objects with the
 * same id, and checks how the client's one answers to input. Each test logs in and plays through
 * RunningGame, presses keys or drags a button, and lets time pass with Run before it looks at the
 * result. Where Network.Delay is set, the lengths of those runs decide what each side can know at
 * a check. Changes to the server's match go through Execute or Scheduler.Post, not straight from
 * the test.
 */
using System.Numerics;
using Base;
using Client;
using Common;
using Engine;

namespace MatchTests;

/// <summary>Movement by keyboard in the whole game, with a real server.</summary>
public class KeyboardWalkingTests
{
    const int StunStatus = 21003;

    [Fact]
    public void The_players_toy_moves_in_the_frame_after_the_key_press_whatever_the_delay()
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(24);
        game.Network.Delay = TimeSpan.FromSeconds(0.8);
        // Clients send many requests while a toy walks, so they must not log them.
        List<string> log = [];
        Loop.Log.MessageLogged += (_, message) => log.Add(message);
        var me = MeManager.MainCharacter!;
        foreach (var (key, dir) in RunningGame.MoveKeys)
        {
            // Longer than the delay of 0.8 seconds, so that the previous key's release has time to
            // arrive before the starting position is taken.
            game.Run(1.2);
            var before = me.Obj.Position;
            RunningGame.Press(key, true);
            // One frame is far shorter than the delay, so this movement can't come from an answer
            // of the server. The dot product is the distance along the key's direction: at least
            // 0.01 shows a start, at most 1 rules out a jump.
            game.Run(1.0 / 30);
            Assert.InRange(Vector3.Dot(me.Obj.Position - before, dir), 0.01f, 1);
            game.Run(0.3);
            Assert.InRange(Vector3.Dot(me.Obj.Forward, dir), 0.99f, 1.01f);
            RunningGame.Press(key, false);
        }
        Assert.Empty(log);
    }

    [Fact]
    public void Holding_a_direction_cuts_the_end_of_a_heavy_attack_short()
    {
        const int mallet = 302;
        using var game = new RunningGame();
        game.LogIn();
        game.Play(24);
        var me = MeManager.MainCharacter!;
        var toy = game.Match.Game.Find<CharacterEntity>(me.myCharacterEntity!.Id)!;
        game.Match.Execute(() => game.Match.Holding.EquipNew(toy, mallet));
        game.Run(0.5);
        RunningGame.Press(Key.W, true);
        game.Tap(Key.K);
        // W stays down throughout. The attack still holds the toy after 0.2 seconds, but a second
        // after the tap it must walk on both sides without another press.
        game.Run(0.2);
        Assert.False(me.myMoveAgent.myMoving);
        game.Run(0.8);
        Assert.True(me.myMoveAgent.myMoving);
        Assert.True(toy.IsRunning(MyActionType.Move));
        Assert.Empty(game.Errors);
    }

    /// <summary>Bare fists strike as soon as the button is pressed. The end of that attack must not turn the toy back.</summary>
    [Theory]
    [InlineData("Throw")]
    [InlineData("Attack")]
    public void Dragging_a_button_turns_the_toy_even_while_it_runs(string name)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(24);
        var me = MeManager.MainCharacter!;
        var button = Scenes.Find(name)!.Get<DragSkillButton>()!;
        RunningGame.Press(Key.W, true);
        game.Run(0.5);
        PointerEvent PointerAt(float x) => new() { PressPosition = new(1000, 100), Position = new(x, 100) };
        button.PointerPressed(PointerAt(1000));
        for (var x = 1000; x > 900; x -= 10)
        {
            button.Dragged(PointerAt(x));
            game.Run(1.0 / 30);
        }
        // The finger rests while the attack has time to end, so the check covers the moment when
        // that end could turn the toy back to the direction of W.
        game.Run(1);
        Assert.InRange(Vector3.Dot(me.Obj.Forward, -Space.Right), 0.99f, 1.01f);
        Assert.True(me.myMoveAgent.myMoving);

        button.PointerReleased(PointerAt(900));
        game.Run(1);
        Assert.InRange(Vector3.Dot(me.Obj.Forward, Space.Forward), 0.99f, 1.01f);
        RunningGame.Press(Key.W, false);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(0.13, true)]
    [InlineData(0.03, false)]
    [InlineData(0.13, false)]
    public void A_toy_that_starts_or_stops_just_after_a_stun_on_the_server_ends_up_where_the_server_has_it(double delay, bool startsMoving)
    {
        using var game = new RunningGame();
        game.LogIn();
        game.Play(24);
        game.Network.Delay = TimeSpan.FromSeconds(delay);
        game.Run(2);
        var match = game.Match;
        var me = MeManager.MainCharacter!;
        var toy = match.Game.Find<CharacterEntity>(me.myEntity!.Id)!;
        foreach (var (key, _) in RunningGame.MoveKeys)
        {
            if (!startsMoving) RunningGame.Press(key, true);
            game.Run(0.5);
            // The key changes right after the stun is posted. With a delay of 0.13 seconds, the
            // client starts, or stops 0.03 seconds later, before it can have heard of the stun.
            // The run of 0.9 seconds then leaves time to correct the position.
            match.Scheduler.Post(() => match.Statuses.Start(StunStatus, toy, null));
            if (startsMoving) RunningGame.Press(key, true);
            game.Run(startsMoving ? 0.6 : 0.03);
            RunningGame.Press(key, false);
            game.Run(0.9);
            Assert.InRange(Vector3.Distance(me.Obj.Position, toy.Pos), 0, 0.11f);
            game.Run(2);
        }
    }
}
