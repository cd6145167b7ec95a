/*
 * Checks how toys walk: the player's toy moves at once by prediction, while the moves of other
 * toys follow the actions they are given. Tests either call Move and Stop on the move agent, as
 * local input would, or hand a walk to the action agent, as the server would. Expected positions
 * come from MoveTrajectory or from speed times time, so they hold whatever speed a toy has. The
 * rest covers what happens when the local position and the server's differ: corrections, echoes,
 * obstacles and late paths.
 */
using System.Numerics;
using Client;
using Common;
using Engine;

namespace MatchTests.World;

/// <summary>Walking: client prediction, the moves of other toys, corrections and walls.</summary>
public class CharacterMovementTests : MatchTest
{
    /// <summary>
    /// Start point shared by most tests, so that expected positions can be written as offsets from
    /// it.
    /// </summary>
    static readonly Vector3 openSpot = new(2, 0, 3);

    static float Distance(Vector3 a, Vector3 b) => Vector3.Distance(a, b);

    [Fact]
    public void The_players_toy_moves_in_the_next_frame_and_as_the_server_computes()
    {
        Enter(openSpot);
        var agent = Me.myMoveAgent;
        agent.Move(false, openSpot, -Vector3.UnitX, 10000, 0, -1);
        // The course is built from the values that Move has just stored in the agent. It must be
        // built before the turn below, which overwrites them.
        var course = new MoveTrajectory(-Vector3.UnitX, agent.GetSpeed(false), agent.myStartSpd, Formula.Int2Float(agent.myAcc),
            agent.myStartNDir, agent.myStartNSpd, Formula.Int2Float(agent.myDec));
        Run(Frame);
        Assert.True(Me.Obj.Position.X < openSpot.X);
        // With the frame before, 30 frames have passed, which is the half second used for the
        // expected displacement.
        Run(29 * Frame);
        Assert.Equal(0, Distance(openSpot + course.DisplacementAt(0.5f), Me.Obj.Position), 0.001f);

        // After a turn, the old velocity fades out sideways. After a stop, the toy slides for a moment.
        agent.Move(false, Me.Obj.Position, Vector3.UnitZ, 10000, 0, -1);
        // The turn is a right angle, from -X to +Z. Nothing of the old velocity points in the new
        // direction, so the forward speed starts at 0 and the full speed goes into the sideways
        // part along -X.
        Assert.Equal((0, agent.GetSpeed(false), -1), (agent.myStartSpd, agent.myStartNSpd, agent.myStartNDir.X));
        Run(0.5);
        agent.Stop(Me.Obj.Position, allowSlide: true);
        Assert.True(agent is { mySliding: true, myMoving: false });
        Run(0.5);
        Assert.False(agent.mySliding);
        Assert.False(Me.myAnimationController.myAnimator.GetBool("run"));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(0.05f, 0.05f, 0.05f)]
    [InlineData(2, 2, 0.5f)]
    [InlineData(6.2f, 0, 0)]
    public void A_position_error_is_ignored_corrected_slowly_or_corrected_at_once_depending_on_its_size(
        float error, float errorAtOnce, float errorAfterHalfASecond)
    {
        Enter(new(-6, 0, -6), openSpot);
        var toy = Toy(1);
        // The walk runs along X and the error lies along Z, so the remaining Z difference is
        // exactly the error left. An error of 0.05 stays, 2 shrinks to 0.5 in half a second, and
        // 6.2 is gone at once.
        var start = openSpot - new Vector3(0, 0, error);
        toy.myActionAgent.DoAction(Walk(toy, -Vector3.UnitX, from: start));
        Assert.Equal(errorAtOnce, toy.Obj.Position.Z - start.Z, 0.001f);
        Run(0.5);
        Assert.Equal(errorAfterHalfASecond, toy.Obj.Position.Z - start.Z, 0.02f);
    }

    [Fact]
    public void A_corrected_toy_is_not_blocked_by_others_that_stand_in_between()
    {
        // The player's toy stands exactly halfway on the line of 1.2 units that the other toy has
        // to take. It would block a normal walk, since toys stop 0.6 apart.
        Enter(openSpot - new Vector3(0, 0, 0.6f), openSpot);
        var toy = Toy(1);
        var position = openSpot - new Vector3(0, 0, 1.2f);
        toy.myMoveAgent.CorrectPosition(position);
        Run(1);
        Assert.Equal(0, Distance(position, toy.Obj.Position), 0.2f);
    }

    /// <summary>The other toy avoids the player's toy, which is elsewhere on the server, and so runs into a wall.</summary>
    [Fact]
    public void A_toy_that_is_held_up_only_here_returns_to_its_trajectory_without_a_jump()
    {
        var start = new Vector3(-2, 0, -1.1f);
        // The player's toy stands two units ahead, right in the path of the walk.
        Enter(start + new Vector3(2, 0, 0), start);
        var toy = Toy(1);
        var walk = Walk(toy, Vector3.UnitX);
        toy.myActionAgent.DoAction(walk);
        var (maxStep, maxDetour) = (0f, 0f);
        for (var time = 0.0; time < 2.5; time += Frame)
        {
            var before = toy.Obj.Position;
            Run(Frame);
            maxStep = MathF.Max(maxStep, Distance(before, toy.Obj.Position));
            maxDetour = MathF.Max(maxDetour, MathF.Abs(toy.Obj.Position.Z - start.Z));
        }
        // The lower bound proves that the toy was really pushed off its line; without it, the test
        // would also pass if nothing stood in the way.
        Assert.InRange(maxDetour, 0.5f, 1);
        // The largest step allowed in a frame is walking and correcting at full speed in the same
        // direction. A longer one would be a visible jump.
        Assert.InRange(maxStep, 0, (toy.myMoveAgent.GetSpeed(false) + toy.myMoveAgent.myFixSpeed) * (float)Frame + 0.01f);
        Assert.Equal(0, Distance(start + MoveTrajectory.FromAction(walk).DisplacementAt(2.5f), toy.Obj.Position), 0.2f);
    }

    [Fact]
    public void The_players_running_toy_is_slowed_down_by_a_correction_but_never_stopped()
    {
        Enter(openSpot);
        var agent = Me.myMoveAgent;
        // The walk begins one unit behind the toy, so the correction pulls against the running
        // direction.
        var walk = Walk(Me, -Vector3.UnitX, from: openSpot + new Vector3(1, 0, 0));
        // Starting at full speed leaves out the acceleration, so the expected distance is simply
        // 0.2 s times the difference of the two speeds.
        walk.StartSpd = agent.GetSpeed(false);
        Me.myActionAgent.DoAction(walk);
        var start = Me.Obj.Position;
        Run(0.2);
        Assert.Equal(0.2f * (agent.GetSpeed(false) - agent.myFixSpeed), start.X - Me.Obj.Position.X, 0.02f);
    }

    [Fact]
    public void The_players_own_moves_that_the_server_echoes_change_nothing()
    {
        Enter(openSpot, openSpot - new Vector3(0, 0, 2));
        Me.myMoveAgent.Move(false, openSpot, -Vector3.UnitX, 10000, 0, -1);
        Run(0.2);
        var position = Me.Obj.Position;
        var late = Walk(Me, -Vector3.UnitX, from: openSpot + new Vector3(3, 0, 0));
        // This flag marks the walk as the player's own. Without it, a start three units away would
        // cause a correction.
        late.UserMove = true;
        Me.myActionAgent.DoAction(late);
        Assert.Equal(position, Me.Obj.Position);

        // The echo of the player's own stop doesn't stop the toy, but the same message stops and turns another one.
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
        // The identity rotation faces +Z, while the toy was walking towards -X. The turn takes a
        // moment, hence the wait.
        Assert.Equal(1, other.Obj.Forward.Z, 0.01f);
    }

    [Fact]
    public void Toys_collide_with_walls_and_each_other_and_report_that_they_deviate()
    {
        Enter(openSpot, openSpot - new Vector3(1.5f, 0, 0));
        var deviations = 0;
        Me.myMoveAgent.OnMoveDeviation += _ => deviations++;
        Me.myMoveAgent.Move(false, openSpot, -Vector3.UnitX, 10000, 0, -1);
        Run(1);
        // Two toys touch at a distance of 0.6, so from 1.5 units away the player's toy gets only
        // 0.9 further.
        Assert.Equal(0.6f, Distance(Me.Obj.Position, Toy(1).Obj.Position), 0.01f);
        Assert.True(deviations > 0);

        var map = Game.Info.Map!;
        for (var turn = 0; turn < 24; turn++)
        {
            // 2.4 radians are about 137.5 degrees, so successive directions differ strongly and
            // the 24 runs spread around the circle. The toy starts each run where the last one
            // left it, often against an obstacle.
            var (sin, cos) = MathF.SinCos(turn * 2.4f);
            Me.myMoveAgent.Move(false, Me.Obj.Position, new(sin, 0, cos), 10000, 0, -1);
            Run(1);
            Assert.True(Navigation.Ground!.IsWalkable(Me.Obj.Position, uint.MaxValue), $"The toy is in an obstacle at {Me.Obj.Position}.");
            Assert.NotNull(map.TileAt(Me.Obj.Position));
        }
    }

    [Fact]
    public void A_path_that_arrives_late_is_joined_where_the_toy_should_be_by_now()
    {
        Enter(new(-6, 0, -6), openSpot);
        var toy = Toy(1);
        var (corner, end) = (openSpot - new Vector3(2, 0, 0), openSpot - new Vector3(2, 0, 1));
        // Each call stamps a new action, because the test shifts the start time of each one by a
        // different amount.
        NavMoveActionEntity Path() =>
            Stamp(new NavMoveActionEntity { Path = [openSpot, openSpot - new Vector3(1, 0, 0), corner, end], Speed = 10000, TurnTime = 0 });
        var late = Path();
        // The speed is one unit per second and times are in milliseconds. After 2500 ms the toy
        // has covered the 2 units to the corner and half of the last unit, so 0.5 s of the path
        // remain.
        late.StartTime -= 2500;
        toy.myActionAgent.DoAction(late);
        Assert.Equal(0, Distance(openSpot - new Vector3(2, 0, 0.5f), toy.Obj.Position), 0.001f);
        Run(0.6);
        Assert.True(toy.myActionAgent.IsCurrentIdle);
        Assert.Equal(0, Distance(end, toy.Obj.Position), 0.03f);

        var over = Path();
        over.StartTime -= 9000;
        // The toy already stands at the end from the first path. It is put back so that only the
        // second path can bring it there; all 3 units of that path are over after 9 s.
        toy.Obj.Position = openSpot;
        toy.myActionAgent.DoAction(over);
        Run(Frame);
        Assert.Equal((end, true), (toy.Obj.Position, toy.myActionAgent.IsCurrentIdle));
    }

    [Fact]
    public void Movement_stays_disabled_while_any_reason_remains()
    {
        Enter(openSpot);
        var agent = Me.myMoveAgent;
        var actions = Me.myActionAgent;
        Do(Me, MyActionType.Die);
        agent.SetMoveEnable(false);
        // This withdraws only the reason set in the line before. The death still disables movement
        // until its action has ended.
        agent.SetMoveEnable(true);
        Assert.False(agent.GetMoveEnable());
        actions.EndActionByType(MyActionType.Die, isBreak: true);
        agent.SetMoveEnable(true);
        Assert.True(agent.GetMoveEnable());
    }

    [Fact]
    public void A_prophet_runs_ahead_of_its_toy_but_stays_with_it_while_the_toy_cannot_run()
    {
        Enter(openSpot);
        var prophet = new SceneObject("Prophet");
        // The prophet collides with nothing, so only its own move and the state of its toy decide
        // where it is.
        prophet.Add<CharacterController>().Solid = LayerMask.None;
        var run = prophet.Add<MoveProphet>();
        run.myCharacterController = prophet.Get<CharacterController>()!;
        run.Init(Me);
        // A distance of 3 at speed 6 takes 0.5 s, so the move is over after 0.6 s.
        run.Move(-Vector3.UnitX, 3, 6);
        Run(0.6);
        Assert.False(run.myMoving);
        Assert.Equal(3, openSpot.X - prophet.Position.X, 0.02f);

        run.Move(-Vector3.UnitX, 3, 6);
        Do(Me, MyActionType.Die);
        Run(0.2);
        Assert.Equal(Me.Obj.Position, prophet.Position);
        // Clearing the actions removes the death while the second move is still wanted, so the
        // prophet leaves its toy again.
        Me.myActionAgent.ClearAction();
        Run(0.2);
        Assert.True(prophet.Position.X < Me.Obj.Position.X);
    }

    /// <summary>Otherwise a player who draws the bow on ice would stand elsewhere than on the server.</summary>
    [Fact]
    public void A_toy_that_slides_to_a_stop_halts_when_the_server_ends_its_run()
    {
        Enter(new Vector3(-3, 0, 1));
        var run = Walk(Me, Vector3.UnitX);
        Me.myActionAgent.DoAction(run);
        Run(0.4);
        Me.myMoveAgent.Stop(Me.Obj.Position, allowSlide: true);
        var end = Me.Obj.Position;
        // Unlike an echoed stop, this message has no UserStop, so it applies to the player's toy
        // too and must cut the slide short at the given position.
        Me.myActionAgent.EndActionByEndInfo(new MoveActionEndInfo { Cookie = run.Cookie, Pos = end });
        Run(0.5);
        Assert.InRange(Distance(end, Me.Obj.Position), 0, 0.05f);
        Assert.Empty(Errors);
    }
}
