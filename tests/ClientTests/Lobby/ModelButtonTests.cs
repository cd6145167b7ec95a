using System.Numerics;
using Client;
using Engine;
using EngineTests;

namespace ClientTests.Lobby;

public sealed class ModelButtonTests : EngineTest
{
    readonly List<string> log = [];

    public ModelButtonTests()
    {
        Screen.Resize(1280, 720);
        new SceneObject("camera") { Tag = "MainCamera", LocalPosition = new(0, 0, -10) }.Add<Camera>();
        new SceneObject("manager").Add<ModelButtonManager>().myLayerMask = LayerMask.Parse("Button");
    }

    ModelButton Button(string name, float x)
    {
        var obj = new SceneObject(name) { Layer = "Button", LocalPosition = new(x, 0, 0) };
        obj.Add<BoxCollider>();
        var button = obj.Add<ModelButton>();
        button.OnTouchDown += () => log.Add(name + " down");
        button.OnTouchUp += () => log.Add(name + " up");
        button.OnClick += () => log.Add(name + " click");
        return button;
    }

    static void Finger(int finger, InputKind kind, float x)
    {
        var at = Camera.Main!.ToScreen(new(x, 0, 0));
        Input.Push(new(kind, finger, new Vector2(at.X, at.Y)));
        Loop.Step(0.02);
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_on_the_same_button()
    {
        Button("a", 0);
        Finger(1, InputKind.PointerDown, 0);
        Finger(1, InputKind.PointerUp, 0);
        Finger(1, InputKind.PointerDown, 0);
        Finger(1, InputKind.PointerMove, 4);
        Finger(1, InputKind.PointerUp, 4);
        Assert.Equal(["a down", "a up", "a click", "a down", "a up"], log);
    }

    [Fact]
    public void A_mouse_that_moves_on_within_the_same_frame_has_clicked_all_the_same()
    {
        Button("a", 0);
        Finger(0, InputKind.PointerDown, 0);
        var at = Camera.Main!.ToScreen(Vector3.Zero);
        Input.Push(new(InputKind.PointerUp, 0, new Vector2(at.X, at.Y)));
        Finger(0, InputKind.PointerMove, 4);
        Assert.Equal(["a down", "a up", "a click"], log);
        Loop.Step(0.02);
        Assert.Empty(Input.Touches);
    }

    [Fact]
    public void Each_finger_holds_its_own_button()
    {
        Button("a", -2);
        Button("b", 2);
        Finger(1, InputKind.PointerDown, -2);
        Finger(2, InputKind.PointerDown, 2);
        Finger(1, InputKind.PointerUp, -2);
        Assert.Equal(["a down", "b down", "a up", "a click"], log);
    }

    [Fact]
    public void A_button_that_is_switched_off_lets_go_and_is_not_hit_any_more()
    {
        var button = Button("a", 0);
        Finger(1, InputKind.PointerDown, 0);
        button.enableButton = false;
        Finger(1, InputKind.PointerUp, 0);
        Finger(1, InputKind.PointerDown, 0);
        Assert.Equal(["a down", "a up"], log);
    }
}
