using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>The hidden gestures that open the developer tools, and the menu of these tools.</summary>
public class DebugTests : InterfaceTest
{
    [Theory]
    [InlineData("1 2 3", 1)]
    [InlineData("1 2 3 1 2 3", 2)]
    [InlineData("3 1 2 3", 0)]
    [InlineData("3 1 0 1 2 3", 1)]
    [InlineData("9 9 9 9 9 9 9 9 9 9 1 2 3", 0)]
    [InlineData("9 9 9 9 9 9 9 9 9 9 9 1 2 3", 1)]
    public void Only_a_complete_key_sequence_runs_its_action(string entered, int times)
    {
        var (first, second) = (0, 0);
        var keys = new CrazyKeyInputer();
        keys.Register([1, 2, 3], () => first++);
        keys.Register([1, 2, 3], () => second++);
        foreach (var key in entered.Split(' ')) keys.Input(int.Parse(key));
        Assert.Equal((times, 0), (first, second));
    }

    [Fact]
    public void Quick_taps_open_a_single_menu_whose_first_button_closes_it()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        var disabledX = AddTapArea(-200);
        Preferences.Current.Set("debug_taps", 3);
        var enabledX = AddTapArea(200);
        Tap(disabledX, 6);
        Tap(enabledX, 3);
        Tap(enabledX, 3);
        Assert.Null(Menu);
        Tap(enabledX, 6);
        Assert.Single(Scenes.All(), obj => obj.Name == GmDebugger.Name);
        Assert.Equal(14, Menu!.Children.Count);

        // A hidden interface still accepts clicks.
        ClickMenuItem("隐藏UI");
        Assert.Equal(0, canvas.Get<Group>()!.Opacity);
        ClickMenuItem("X");
        Assert.Null(Menu);
        Tap(enabledX, 4);
        ClickMenuItem("显示UI");
        Assert.Equal(1, canvas.Get<Group>()!.Opacity);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Touching_with_the_right_numbers_of_fingers_enables_debug_mode()
    {
        Preferences.Current.Set("debug_touches", "1,0,1");
        var box = AddBox("version", canvas, 0, 0, 80, 40);
        box.Active = false;
        box.Add<LaunchDebug>().myShakeEL = box.Add<UGUIEventListener>();
        box.Active = true;
        Click();
        Loop.Run(3);
        SendInput(InputKind.PointerDown);
        Loop.Run(3);
        SendInput(InputKind.PointerUp);
        Loop.Run(3);
        Assert.False(SettingManager.Instance.IsDebug);
        SendInput(InputKind.PointerDown);
        Loop.Run(1.4);
        Assert.False(SettingManager.Instance.IsDebug);
        Loop.Run(0.5);
        Assert.True(SettingManager.Instance.IsDebug);
        Assert.Equal(System.Numerics.Vector3.One, box.LocalScale);
        SettingManager.Instance.IsDebug = false;
    }

    static SceneObject? Menu => Scenes.Find(GmDebugger.Name);

    static void ClickMenuItem(string name)
    {
        var position = Menu!.Children.Single(button => button.FindInChildren<Text>()!.Content == name).Position;
        Click(position.X, position.Y);
        Loop.Run(0.1);
    }

    float AddTapArea(float x)
    {
        AddBox("tappable", canvas, x, -330, 80, 40).Add<ShowDebugger>();
        Loop.Run(0.1);
        return x;
    }

    static void Tap(float x, int times)
    {
        Loop.Run(1);
        for (var i = 0; i < times; i++) Click(x, -330);
    }
}
