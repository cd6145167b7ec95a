/*
 * Checks how pointer events turn into down, up and click on buttons in the 3D scene. The
 * constructor sets up a camera and a ModelButtonManager for the "Button" layer, CreateButton adds
 * buttons that write their events to the shared log, and MoveFinger pushes one event and steps the
 * loop. The tests compare the whole log, so a surplus event or a wrong order fails as well.
 */
using System.Numerics;
using Client;
using Engine;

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

    ModelButton CreateButton(string name, float x)
    {
        // The layer has to match the manager's mask, and the collider gives the pointer something
        // to hit.
        var obj = new SceneObject(name) { Layer = "Button", LocalPosition = new(x, 0, 0) };
        obj.Add<BoxCollider>();
        var button = obj.Add<ModelButton>();
        button.OnTouchDown += () => log.Add(name + " down");
        button.OnTouchUp += () => log.Add(name + " up");
        button.OnClick += () => log.Add(name + " click");
        return button;
    }

    /// <summary>
    /// Here x is a position in the scene, on the plane of the buttons, and not a pixel.
    /// </summary>
    static void MoveFinger(int pointer, InputKind kind, float x)
    {
        var at = Camera.Main!.ToScreen(new(x, 0, 0));
        Input.Push(new(kind, pointer, new Vector2(at.X, at.Y)));
        Loop.Step(0.02);
    }

    [Fact]
    public void A_click_is_a_press_and_a_release_on_the_same_button()
    {
        CreateButton("a", 0);
        MoveFinger(1, InputKind.PointerDown, 0);
        MoveFinger(1, InputKind.PointerUp, 0);
        MoveFinger(1, InputKind.PointerDown, 0);
        MoveFinger(1, InputKind.PointerMove, 4);
        MoveFinger(1, InputKind.PointerUp, 4);
        Assert.Equal(["a down", "a up", "a click", "a down", "a up"], log);
    }

    [Fact]
    public void A_click_counts_even_if_the_mouse_moves_on_within_the_same_frame()
    {
        CreateButton("a", 0);
        MoveFinger(0, InputKind.PointerDown, 0);
        var at = Camera.Main!.ToScreen(Vector3.Zero);
        // Pushed without a step, so the release and the following move reach the manager in the
        // same frame. The click must be judged by where the release happened.
        Input.Push(new(InputKind.PointerUp, 0, new Vector2(at.X, at.Y)));
        MoveFinger(0, InputKind.PointerMove, 4);
        Assert.Equal(["a down", "a up", "a click"], log);
        Loop.Step(0.02);
        Assert.Empty(Input.Touches);
    }

    [Fact]
    public void Each_finger_presses_its_own_button()
    {
        CreateButton("a", -2);
        CreateButton("b", 2);
        MoveFinger(1, InputKind.PointerDown, -2);
        MoveFinger(2, InputKind.PointerDown, 2);
        MoveFinger(1, InputKind.PointerUp, -2);
        Assert.Equal(["a down", "b down", "a up", "a click"], log);
    }

    [Fact]
    public void A_disabled_button_is_released_and_ignores_further_presses()
    {
        var button = CreateButton("a", 0);
        MoveFinger(1, InputKind.PointerDown, 0);
        // The held button gets its up, but the release that follows makes no click.
        button.enableButton = false;
        MoveFinger(1, InputKind.PointerUp, 0);
        MoveFinger(1, InputKind.PointerDown, 0);
        Assert.Equal(["a down", "a up"], log);
    }
}
