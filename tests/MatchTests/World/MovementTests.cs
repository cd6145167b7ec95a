/*
 * Checks where toys are after a given time of walking, sliding, being corrected or following a
 * path. The player's toy is driven through its move agent, as by a key; other toys get records
 * through their action agent, as from the server. Run advances the match in frames of a sixtieth
 * of a second, and the tests compare the position reached with one worked out beforehand. Most
 * walks lead from one free spot towards negative X, so that a deviation shows up on the other
 * axis.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Walking: the own prediction, records of others, corrections and walls.</summary>
public class MovementTests : MatchTest
{
    static readonly Vector3 free = new(2, 0, 3);

    static float Distance(Vector3 a, Vector3 b) => Vector3.Distance(a, b);

    [Fact]
    public void The_own_toy_moves_in_the_frame_after_the_key_and_as_the_server_computes()
    {
        Enter(free);
        var agent = Me.myMoveAgent;
        agent.Move(false, free, -Vector3.UnitX, 10000, 0, -1);
        // The expected course is built from the values the agent holds right after Move, before a
        // frame has run. One frame and then 29 make half a second, so the position added up frame
        // by frame must match the formula at 0.5.
        var course = new MoveTrajectory(-Vector3.UnitX, agent.GetSpeed(false), agent.myStartSpd, Formula.Int2Float(agent.myAcc),
            agent.myStartNDir, agent.myStartNSpd, Formula.Int2Float(agent.myDec));
        Run(Frame);
        Assert.True(Me.Obj.Position.X < free.X);
        Run(29 * Frame);
        Assert.Equal(0, Distance(free + course.DisplacementAt(0.5f), Me.Obj.Position), 0.001f);

        // Round a corner the old motion dies out aside; released, he slides to a stop.
        agent.Move(false, Me.Obj.Position, Vector3.UnitZ, 10000, 0, -1);
        // After a right-angled turn nothing of the old speed counts along the new direction; all
        // of it is left as a sideways motion towards negative X.
        Assert.Equal((0, agent.GetSpeed(false), -1), (agent.myStartSpd, agent.myStartNSpd, agent.myStartNDir.X));
        Run(0.5);
        agent.Stop(Me.Obj.Position, allowSlide: true);
        Assert.True(agent is { mySliding: true, myMoving: false });
        Run(0.5);
        Assert.False(agent.mySliding);
        Assert.False(Me.myAnimationController.myAnimator.GetBool("run"));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The toy stands off metres from the start of its move in Z and walks along X, so the Z
    /// distance shows the correction alone. A gap of 0.05 is left as it is, one of 2 shrinks to 0.5
    /// within half a second, and at 6.2 the toy is put on the start at once.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.05f, 0.05f)]
    [InlineData(2, 2, 0.5f)]
    [InlineData(6.2f, 0, 0)]
    public void Whoever_is_not_where_his_move_begins_is_led_there(float off, float atOnce, float afterHalfASecond)
    {
        Enter(new(-6, 0, -6), free);
        var toy = Toy(1);
        var start = free - new Vector3(0, 0, off);
        toy.myActionAgent.DoAction(Walk(toy, -Vector3.UnitX, from: start));
        Assert.Equal(atOnce, toy.Obj.Position.Z - start.Z, 0.001f);
        Run(0.5);
        Assert.Equal(afterHalfASecond, toy.Obj.Position.Z - start.Z, 0.02f);
    }

    [Fact]
    public void Who_stands_behind_another_on_the_server_is_not_held_up_by_him_here()
    {
        // The player's toy stands at 0.6, halfway between the other toy and the place 1.2 away to
        // which it is corrected, so the way there leads right through him.
        Enter(free - new Vector3(0, 0, 0.6f), free);
        var toy = Toy(1);
        var place = free - new Vector3(0, 0, 1.2f);
        toy.myMoveAgent.CorrectPosition(place);
        Run(1);
        Assert.Equal(0, Distance(place, toy.Obj.Position), 0.2f);
    }

    [Fact]
    public void The_own_moves_that_come_back_from_the_server_change_nothing()
    {
        Enter(free, free - new Vector3(0, 0, 2));
        Me.myMoveAgent.Move(false, free, -Vector3.UnitX, 10000, 0, -1);
        Run(0.2);
        var place = Me.Obj.Position;
        // The record begins three metres off, so that applying it to the player's own toy would
        // show as a jump. UserMove marks it as his own move.
        var late = Walk(Me, -Vector3.UnitX, from: free + new Vector3(3, 0, 0));
        late.UserMove = true;
        Me.myActionAgent.DoAction(late);
        Assert.Equal(place, Me.Obj.Position);

        // His own stop leaves the slide alone, and the same record stops and turns another.
        var end = new MoveActionEndInfo { Cookie = late.Cookie, UserStop = true, Rot = Quaternion.Identity };
        Me.myActionAgent.EndActionByEndInfo(end);
        Assert.True(Me.myMoveAgent.myMoving);
        var other = Toy(1);
        var walk = Walk(other, -Vector3.UnitX);
        other.myActionAgent.DoAction(walk);
        Run(0.2);
        other.myActionAgent.EndActionByEndInfo(new MoveActionEndInfo { Cookie = walk.Cookie, UserStop = true, Rot = Quaternion.Identity });
        Assert.False(other.myMoveAgent.myMoving);
        Run(0.3);
        Assert.Equal(1, other.Obj.Forward.Z, 0.01f);
    }

    [Fact]
    public void Toys_bump_into_walls_and_each_other_and_tell_that_they_are_off_their_course()
    {
        Enter(free, free - new Vector3(1.5f, 0, 0));
        var deviations = 0;
        Me.myMoveAgent.OnMoveDeviation += _ => deviations++;
        Me.myMoveAgent.Move(false, free, -Vector3.UnitX, 10000, 0, -1);
        Run(1);
        Assert.Equal(0.6f, Distance(Me.Obj.Position, Toy(1).Obj.Position), 0.01f);
        Assert.True(deviations > 0);

        var map = Game.Info.Map!;
        // Steps of 2.4 radians scatter the 24 headings round the circle, so that he meets walls
        // from many sides without leaving the map.
        for (var turn = 0; turn < 24; turn++)
        {
            var (sin, cos) = MathF.SinCos(turn * 2.4f);
            Me.myMoveAgent.Move(false, Me.Obj.Position, new(sin, 0, cos), 10000, 0, -1);
            Run(1);
            Assert.True(Navigation.Ground!.IsWalkable(Me.Obj.Position, uint.MaxValue), $"He stands in something at {Me.Obj.Position}.");
            Assert.NotNull(map.TileAt(Me.Obj.Position));
        }
    }

    [Fact]
    public void A_walk_along_a_path_begins_where_it_has_led_by_now_and_ends_at_its_end()
    {
        Enter(new(-6, 0, -6), free);
        var toy = Toy(1);
        var (corner, end) = (free - new Vector3(2, 0, 0), free - new Vector3(2, 0, 1));
        NavMoveActionEntity Path() =>
            Record(new NavMoveActionEntity { Path = [free, free - new Vector3(1, 0, 0), corner, end], Speed = 10000, TurnTime = 0 });
        var late = Path();
        // The path is three metres long and is walked at one metre per second. A start 2500 ms ago
        // means 2.5 metres done: two to the corner and half of the last leg. The remaining half
        // metre fits into the 0.6 seconds below.
        late.StartTime -= 2500;
        toy.myActionAgent.DoAction(late);
        Assert.Equal(0, Distance(free - new Vector3(2, 0, 0.5f), toy.Obj.Position), 0.001f);
        Run(0.6);
        Assert.True(toy.myActionAgent.IsCurrentIdle);
        Assert.Equal(0, Distance(end, toy.Obj.Position), 0.03f);

        var over = Path();
        over.StartTime -= 9000;
        // Back to the beginning, as the toy already stands near the end and the check would prove
        // nothing. The path was over long ago, so one frame must put him at its end.
        toy.Obj.Position = free;
        toy.myActionAgent.DoAction(over);
        Run(Frame);
        Assert.Equal((end, true), (toy.Obj.Position, toy.myActionAgent.IsCurrentIdle));
    }

    [Fact]
    public void Movement_stays_off_as_long_as_anything_forbids_it()
    {
        Enter(free);
        var agent = Me.myMoveAgent;
        var actions = Me.myActionAgent;
        Do(Me, MyActionType.Die);
        agent.SetMoveEnable(false);
        // Enabling takes back just the call before it, while the death still forbids movement. A
        // single flag would fail here.
        agent.SetMoveEnable(true);
        Assert.False(agent.GetMoveEnable());
        actions.EndActionByType(MyActionType.Die, isBreak: true);
        agent.SetMoveEnable(true);
        Assert.True(agent.GetMoveEnable());
    }

    [Fact]
    public void A_prophet_runs_ahead_of_its_toy_and_stays_with_it_while_that_cannot_run()
    {
        Enter(free);
        var prophet = new SceneObject("Prophet");
        prophet.Add<CharacterController>().Solid = LayerMask.None;
        var run = prophet.Add<MoveProphet>();
        run.myCharacterController = prophet.Get<CharacterController>()!;
        run.Init(Me);
        // Three metres at a speed of 6 take half a second, so after 0.6 the prophet has stopped.
        // Once the toy is dead, the same call must bring it back to the toy instead.
        run.Move(-Vector3.UnitX, 3, 6);
        Run(0.6);
        Assert.False(run.myMoving);
        Assert.Equal(3, free.X - prophet.Position.X, 0.02f);

        Do(Me, new DieActionEntity());
        run.Move(-Vector3.UnitX, 3, 6);
        Run(0.2);
        Assert.Equal(Me.Obj.Position, prophet.Position);
    }
}
