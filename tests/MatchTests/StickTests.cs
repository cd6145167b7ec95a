/*
 * Builds a stick from plain boxes and checks how it follows a finger and which events its relay
 * raises. The constructor connects JoyStick with JoyStickMoveMsg and records the events as words
 * in told, whose order the last test compares. The kind of stick is a shared setting, so Dispose
 * sets it back to FIXED.
 */
using System.Numerics;
using Client;
using ClientTests.Framework;
using Engine;

namespace MatchTests;

/// <summary>The stick on the screen, and what it asks for.</summary>
public class StickTests : InterfaceTest
{
    readonly List<string> told = [];
    readonly JoyStick stick;
    readonly SceneObject ground;

    public StickTests()
    {
        var area = Box("area", canvas, 0, 0, 800, 600);
        var rest = Box("rest", area, -100, -100, 10, 10);
        ground = Box("ground", area, -100, -100, 160, 160);
        var (knob, direction) = (Box("knob", ground, 0, 0, 80, 80), Box("direction", ground, 0, 0, 10, 10));
        // Inactive until the parts, the relay and the settings exist; the last line of the
        // constructor switches it on when everything is connected.
        area.Active = false;
        stick = area.Add<JoyStick>();
        stick.myBackground = ground;
        stick.myButton = knob;
        stick.myDirection = direction;
        stick.myDefaultPos = rest;
        var relay = area.Add<JoyStickMoveMsg>();
        relay.myJoyStick = stick;
        relay.mySecondaryMoveRange = 120;
        relay.OnStart += () => told.Add("start");
        relay.OnStop += () => told.Add("stop");
        relay.OnMove += dir => told.Add($"{dir.X} {dir.Z}");
        relay.OnSecondaryMoveStart += () => told.Add("far");
        relay.OnSecondaryMoveEnd += () => told.Add("near");
        new SceneObject("settings").Add<MySettingManager>().JoyStickMode = 1;
        area.Active = true;
    }

    public override void Dispose()
    {
        SettingManager.Instance.Joystick = JoystickType.FIXED;
        base.Dispose();
    }

    [Theory]
    [InlineData(JoystickType.FIXED, 200, 0)]
    [InlineData(JoystickType.DYNAMIC, 200, 40)]
    [InlineData(JoystickType.DYNAMIC, 390, 230)]
    [InlineData(JoystickType.DYNAMIC, 470, 240)] // as far as there is room
    public void A_stick_that_follows_keeps_the_finger_on_its_edge_and_never_goes_back(int type, float finger, float expected)
    {
        SettingManager.Instance.Joystick = type;
        Point(InputKind.PointerDown);
        // The base follows so that the finger stays 160 from its centre: 200 moves it to 40, and
        // 390 to 230. A finger at 470 would need 310, but the base stops at 240. When the finger
        // comes back, only the knob moves.
        Point(InputKind.PointerMove, finger);
        Assert.Equal((expected, 0), (MathF.Round(ground.LocalPosition.X), MathF.Round(ground.LocalPosition.Y)));
        Assert.Equal(new Vector3(stick.myRadiusView, 0, 0), stick.myButton.LocalPosition);
        Point(InputKind.PointerMove, expected + 20);
        Assert.Equal((expected, 20), (MathF.Round(ground.LocalPosition.X), MathF.Round(stick.myButton.LocalPosition.X)));
        Point(InputKind.PointerUp, expected + 20);
        Assert.Equal(stick.myDefaultPos.Position, ground.Position);
    }

    [Fact]
    public void The_middle_means_nothing_and_the_edge_something_else()
    {
        Point(InputKind.PointerDown);
        Point(InputKind.PointerMove, 9);
        Assert.Equal(["start"], told);
        told.Clear();
        // The far zone begins beyond 120 and ends below it: 121 gives "far", 120 changes nothing,
        // 119 gives "near". Letting go at 130 must still give "near" before "stop".
        foreach (var x in new[] { 50, 120, 121, 120, 119, 130 }) Point(InputKind.PointerMove, x);
        Point(InputKind.PointerUp, 130);
        Assert.Equal(["start", "50 0", "120 0", "121 0", "far", "120 0", "119 0", "near", "130 0", "far", "near", "stop"], told);
    }
}
