/*
 * Checks how keys, the joystick and touches become movement and button events of the local
 * player's character. Press and Point push one input and run one frame, so that it has taken
 * effect when the next line looks. Tests that need several inputs within the same frame push them
 * without these helpers. MyControlManager raises the button events, while the direction is read
 * from the character's move agent.
 */
using System.Numerics;
using Base;
using Client;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Keyboard and joystick input that moves the local player's character.</summary>
public class ControlTests : MatchTest
{
    static MyControlManager Control => MyControlManager.Instance!;

    void Press(Key key, bool down = true)
    {
        RunningGame.Press(key, down);
        Run(Frame);
    }

    [Fact]
    public void Quick_direction_changes_settle_on_the_last_one_and_a_stop_applies_immediately()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        Press(Key.W);
        Assert.Equal(Space.Forward, Me.myMoveAgent.myPreferDir);
        Press(Key.D);
        Press(Key.W, false);
        // Only D is held now, yet the old direction stays for a moment. It is Right 0.1 seconds
        // later, so letting go of two keys one after the other doesn't cause a brief turn.
        Assert.Equal(Space.Forward, Me.myMoveAgent.myPreferDir);
        Run(0.1);
        Assert.Equal(Space.Right, Me.myMoveAgent.myPreferDir);

        // Opposite keys cancel each other.
        Press(Key.A);
        Assert.False(Me.myMoveAgent.myMoving);
        Press(Key.A, false);
        Press(Key.D, false);
        Run(0.2);
        Assert.False(Me.myMoveAgent.myMoving);

        // The up key moves in the direction that the camera faces.
        FollowCameraController.Instance!.mySetting = new CameraSetting { yaw = 90, dist = 10 };
        Press(Key.Up);
        Assert.InRange(Vector3.Distance(Space.Right, Me.myMoveAgent.myPreferDir), 0, 0.001f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_short_tap_turns_the_toy_completely_so_that_it_throws_where_the_server_sees_it_face()
    {
        Enter(Vector3.Zero);
        // Half a second of A makes the toy face left, so the one-frame tap of D has to turn it all
        // the way round.
        Press(Key.A);
        Run(0.5);
        Press(Key.A, false);
        Run(0.5);
        Press(Key.D);
        Press(Key.D, false);
        // The agent has the final rotation at once, whereas the visible object gets 0.3 seconds to
        // turn.
        Assert.InRange(Vector3.Distance(Space.Right, Space.ToDirection(Me.myMoveAgent.GetCharacterRotation())), 0, 0.001f);
        Run(0.3);
        Assert.InRange(Vector3.Distance(Space.Right, Space.ToDirection(Me.Obj.Rotation)), 0, 0.001f);
    }

    [Fact]
    public void A_key_blocked_in_the_frame_of_its_press_still_reports_its_release()
    {
        Enter(Vector3.Zero);
        var events = new List<string>();
        Control.RemoveBtnEvent();
        Control.OnBtnADown += _ =>
        {
            events.Add("down");
            // Blocks the key from within its own press. The block itself brings the release: at
            // the end of the test "up" arrives while J is still held.
            Control.AddInterrputKey(Key.J);
        };
        Control.OnBtnAUp += (_, _) => events.Add("up");
        Press(Key.J);
        Run(0.1);
        Press(Key.J, false);
        // J is still blocked here, so this press adds no event until ClearInterruptKey lifts the
        // block.
        Press(Key.J);
        Assert.Equal(["down", "up"], events);
        Press(Key.J, false);
        Control.ClearInterruptKey();
        Press(Key.J);
        Run(Frame);
        Assert.Equal(["down", "up", "down", "up"], events);
    }

    [Fact]
    public void Losing_the_window_focus_cancels_a_held_key()
    {
        Enter(Vector3.Zero);
        var throws = new List<string>();
        Control.OnBtnAUp += (_, canceled) => throws.Add(canceled ? "taken back" : "thrown");
        Press(Key.J);
        // Pushed without a frame in between, so the release and the loss of focus are handled
        // together, and the loss must win.
        RunningGame.Press(Key.J, false);
        Input.Push(new(InputKind.FocusLost));
        Run(0.1);
        Assert.Equal(["taken back"], throws);
        Press(Key.J);
        Press(Key.J, false);
        Assert.Equal(["taken back", "thrown"], throws);
    }

    [Fact]
    public void The_joystick_steers_from_where_it_is_touched_and_resets_on_release()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var stick = Scenes.Find<JoyStick>()!;
        Point(InputKind.PointerDown, 250, 200);
        // 9 to the right is too little to start walking, 300 is enough.
        Point(InputKind.PointerMove, 259, 200);
        Assert.False(Me.myMoveAgent.myMoving);
        Point(InputKind.PointerMove, 550, 200);
        Assert.Equal(Space.Right, Me.myMoveAgent.myPreferDir);
        Assert.Equal(new Vector2(250, 200), Canvas.ToScreen(stick.myBackground.Position));
        // The finger is 300 away from where it went down, but the knob stops at myRadiusView.
        Assert.Equal(stick.myRadiusView, stick.myButton.LocalPosition.X);
        Point(InputKind.PointerMove, 250, 300);
        Run(0.1);
        Assert.Equal(Space.Forward, Me.myMoveAgent.myPreferDir);
        Point(InputKind.PointerUp, 250, 300);
        Assert.False(Me.myMoveAgent.myMoving);
        Assert.Equal(stick.myDefaultPos.Position, stick.myBackground.Position);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Touch_controls_make_room_for_the_fight_while_the_player_walks_by_keys()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var stick = Scenes.Find<JoyStick>()!.myBackground.Get<Group>()!;
        (float, float) GetLook()
        {
            Run(0.5);
            return (stick.Opacity, SkillPanel.Instance!.myNormalBtnParent.LocalScale.X);
        }
        Point(InputKind.PointerDown, 640, 400);
        Point(InputKind.PointerUp, 640, 400);
        Assert.Equal((1, 1), GetLook());
        Press(Key.D);
        Assert.Equal((0, 0.75f), GetLook());

        // The mouse can still use the joystick. When it lets go, the held key takes effect again.
        Point(InputKind.PointerDown, 250, 200, finger: 0);
        Point(InputKind.PointerMove, 250, 300, finger: 0);
        Assert.Equal((1, 0.75f), GetLook());
        Assert.Equal(Space.Forward, Me.myMoveAgent.myPreferDir);
        Point(InputKind.PointerUp, 250, 300, finger: 0);
        Assert.Equal((0, 0.75f), GetLook());
        Assert.Equal((true, Space.Right), (Me.myMoveAgent.myMoving, Me.myMoveAgent.myPreferDir));

        // A held key repeats its event, which must not count as a new press after a touch.
        Point(InputKind.PointerDown, 640, 400);
        Press(Key.D);
        Assert.Equal((1, 1), GetLook());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Positions are in screen coordinates. The finger defaults to 1, a touch.
    /// </summary>
    void Point(InputKind kind, float x, float y, int finger = 1)
    {
        Input.Push(new(kind, finger, new Vector2(x, y)));
        Run(Frame);
    }
}
