using Client;
using Engine;

namespace ClientTests.Framework;

/// <summary>The hidden ways to the developers' tools, and their menu.</summary>
public class DebugTests : InterfaceTest
{
    [Theory]
    [InlineData("1 2 3", 1)]
    [InlineData("1 2 3 1 2 3", 2)]
    [InlineData("3 1 2 3", 0)]
    [InlineData("3 1 0 1 2 3", 1)]
    [InlineData("9 9 9 9 9 9 9 9 9 9 1 2 3", 0)]
    [InlineData("9 9 9 9 9 9 9 9 9 9 9 1 2 3", 1)]
    public void Only_the_whole_sequence_counts(string entered, int times)
    {
        var (first, second) = (0, 0);
        var keys = new CrazyKeyInputer();
        keys.Register([1, 2, 3], () => first++);
        keys.Register([1, 2, 3], () => second++);
        foreach (var key in entered.Split(' ')) keys.Input(int.Parse(key));
        Assert.Equal((times, 0), (first, second));
    }

    [Fact]
    public void A_run_of_quick_taps_opens_one_menu_whose_first_button_closes_it()
    {
        Resources.Files = Base.ContentFiles.Shipped;
        Templates.Reset();
        var closed = Tappable(-200);
        Preferences.Current = new Preferences();
        Preferences.Current.Set("debug_taps", 3);
        var open = Tappable(200);
        Tap(closed, 6);
        Tap(open, 3);
        Tap(open, 3);
        Assert.Null(Menu);
        Tap(open, 6);
        Assert.Single(Scenes.All(), obj => obj.Name == GmDebugger.Name);
        Assert.Equal(14, Menu!.Children.Count);

        // What is hidden can still be clicked.
        Choose("隐藏UI");
        Assert.Equal(0, canvas.Get<Group>()!.Opacity);
        Choose("X");
        Assert.Null(Menu);
        Tap(open, 4);
        Choose("显示UI");
        Assert.Equal(1, canvas.Get<Group>()!.Opacity);
        Preferences.Current = new Preferences();
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_right_fingers_in_the_right_order_call_the_developers_tools()
    {
        Preferences.Current = new Preferences();
        Preferences.Current.Set("debug_touches", "1,0,1");
        var box = Box("version", canvas, 0, 0, 80, 40);
        box.Active = false;
        box.Add<LaunchDebug>().myShakeEL = box.Add<UGUIEventListener>();
        box.Active = true;
        Click();
        Loop.Run(3);
        Do(InputKind.PointerDown);
        Loop.Run(3);
        Do(InputKind.PointerUp);
        Loop.Run(3);
        Assert.False(SettingManager.Instance.IsDebug);
        Do(InputKind.PointerDown);
        Loop.Run(1.4);
        Assert.False(SettingManager.Instance.IsDebug);
        Loop.Run(0.5);
        Assert.True(SettingManager.Instance.IsDebug);
        Assert.Equal(System.Numerics.Vector3.One, box.LocalScale);
        SettingManager.Instance.IsDebug = false;
        Preferences.Current = new Preferences();
    }

    static SceneObject? Menu => Scenes.Find(GmDebugger.Name);

    static void Choose(string name)
    {
        var place = Menu!.Children.Single(button => button.FindInChildren<Text>()!.Content == name).Position;
        Click(place.X, place.Y);
        Loop.Run(0.1);
    }

    float Tappable(float x)
    {
        Box("tappable", canvas, x, -330, 80, 40).Add<ShowDebugger>();
        Loop.Run(0.1);
        return x;
    }

    static void Tap(float x, int times)
    {
        Loop.Run(1);
        for (var i = 0; i < times; i++) Click(x, -330);
    }
}
