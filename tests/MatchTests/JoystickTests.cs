/*
 * Builds a joystick by hand in an area of 800 by 600, sends it pointer events, and checks both
 * where its parts are drawn and what the relay reports. The constructor wires the boxes into the
 * JoyStick and the JoyStickMoveMsg, and turns each relay event into a string in one list, so that
 * a test can compare the whole order at once. The joystick type lives in SettingManager.Instance,
 * which outlives a test, so disposal puts it back to FIXED.
 */
using System.Numerics;
using Client;
using Engine;

namespace MatchTests;

/// <summary>The joystick on the screen, and the movement events that it raises.</summary>
public class JoystickTests : InterfaceTest
{
    readonly List<string> events = [];
    readonly JoyStick stick;
    readonly SceneObject background;

    public JoystickTests()
    {
        var area = AddBox("area", canvas, 0, 0, 800, 600);
        var rest = AddBox("rest", area, -100, -100, 10, 10);
        background = AddBox("ground", area, -100, -100, 160, 160);
        var (knob, direction) = (AddBox("knob", background, 0, 0, 80, 80), AddBox("direction", background, 0, 0, 10, 10));
        // Inactive until both components have their fields and JoyStickMode is set, so that
        // neither runs half wired.
        area.Active = false;
        stick = area.Add<JoyStick>();
        stick.myBackground = background;
        stick.myButton = knob;
        stick.myDirection = direction;
        stick.myDefaultPos = rest;
        var relay = area.Add<JoyStickMoveMsg>();
        relay.myJoyStick = stick;
        relay.mySecondaryMoveRange = 120;
        relay.OnStart += () => events.Add("start");
        relay.OnStop += () => events.Add("stop");
        relay.OnMove += dir => events.Add($"{dir.X} {dir.Z}");
        relay.OnSecondaryMoveStart += () => events.Add("far");
        relay.OnSecondaryMoveEnd += () => events.Add("near");
        new SceneObject("settings").Add<MySettingManager>().JoyStickMode = 1;
        area.Active = true;
    }

    public override void Dispose()
    {
        SettingManager.Instance.Joystick = JoystickType.FIXED;
        base.Dispose();
    }

    /// <summary>
    /// The finger may lead the base by 160: at 200 the base moves to 40, at 390 to 230. At 470 that
    /// would give 310, but the area stops it at 240.
    /// </summary>
    [Theory]
    [InlineData(JoystickType.FIXED, 200, 0)]
    [InlineData(JoystickType.DYNAMIC, 200, 40)]
    [InlineData(JoystickType.DYNAMIC, 390, 230)]
    [InlineData(JoystickType.DYNAMIC, 470, 240)] // limited by the area of the joystick
    public void A_dynamic_joystick_follows_a_finger_beyond_its_edge_and_never_moves_back(int type, float finger, float expected)
    {
        SettingManager.Instance.Joystick = type;
        SendPointer(InputKind.PointerDown);
        SendPointer(InputKind.PointerMove, finger);
        Assert.Equal((expected, 0), (MathF.Round(background.LocalPosition.X), MathF.Round(background.LocalPosition.Y)));
        Assert.Equal(new Vector3(stick.myRadiusView, 0, 0), stick.myButton.LocalPosition);
        // The finger comes back to 20 past the base. The base stays and the knob alone takes up
        // the difference.
        SendPointer(InputKind.PointerMove, expected + 20);
        Assert.Equal((expected, 20), (MathF.Round(background.LocalPosition.X), MathF.Round(stick.myButton.LocalPosition.X)));
        SendPointer(InputKind.PointerUp, expected + 20);
        Assert.Equal(stick.myDefaultPos.Position, background.Position);
    }

    [Fact]
    public void A_small_movement_is_ignored_and_a_large_one_raises_the_secondary_events()
    {
        SendPointer(InputKind.PointerDown);
        SendPointer(InputKind.PointerMove, 9);
        Assert.Equal(["start"], events);
        events.Clear();
        foreach (var x in new[] { 50, 120, 121, 120, 119, 130 }) SendPointer(InputKind.PointerMove, x);
        SendPointer(InputKind.PointerUp, 130);
        // Both limits are strict: 121 goes far, 120 on the way back changes nothing, and 119 is
        // near again. Letting go while far ends the secondary move before the stop.
        Assert.Equal(["start", "50 0", "120 0", "121 0", "far", "120 0", "119 0", "near", "130 0", "far", "near", "stop"], events);
    }
}
