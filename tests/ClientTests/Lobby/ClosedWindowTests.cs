using System.Reflection;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

public sealed class ClosedWindowTests : IDisposable
{
    const BindingFlags Any =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>The client's events that belong to nobody, or to somebody who is always there.</summary>
    static readonly FieldInfo[] events =
    [
        .. from type in typeof(MeManager).Assembly.GetTypes().Concat(typeof(Loop).Assembly.GetTypes())
           where !type.ContainsGenericParameters && !type.Name.Contains('<')
           from field in type.GetFields(Any)
           where typeof(MulticastDelegate).IsAssignableFrom(field.FieldType)
           where field.IsStatic || OwnerOf(field) != null
           select field,
    ];

    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The second time nothing is built any more: whatever is there afterwards and wasn't before would be there twice the next time.
    /// </summary>
    [Fact]
    public void A_window_that_has_closed_leaves_nothing_behind()
    {
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(3);
        List<string> left = [];
        foreach (var name in TemplateCheck.Names("Prefabs/NewUI").Where(IsOfLobby))
        {
            Visit(name);
            var before = State();
            Visit(name);
            foreach (var (what, now) in State())
            {
                var then = before.GetValueOrDefault(what);
                if (now > then) left.Add($"{name}: {what}, {then} before and {now} now");
            }
        }
        Assert.True(left.Count == 0, string.Join('\n', left));
        Assert.Empty(game.Errors);
    }

    /// <summary>Results go with their scene, and whoever connects anew is another one afterwards.</summary>
    static bool IsOfLobby(string name) =>
        !name.Contains("Complete") && name != WindowName.CONNECT_PANEL && Templates.Find("NewUI/" + name)?.Get<PopupWindow>() != null;

    void Visit(string name)
    {
        WindowOpeners.Open(name);
        game.Run(0.7);
        WindowManager.Instance.CloseAll();
        game.Run(1);
    }

    /// <summary>Who listens, what stands in the scene, what sounds, and whether the player can press anything.</summary>
    static Dictionary<string, int> State()
    {
        var state = events.ToDictionary(field => $"{field.DeclaringType!.Name}.{field.Name}", Listeners);
        foreach (var obj in Scenes.All())
        {
            if (obj.Parent == null) Add(obj.Name);
            if (obj.ActiveInTree && obj.Get<AudioSource>() is { IsPlaying: true, Loop: true } source) Add($"the sound {source.Clip?.Name}");
        }
        if (UserOperateBlockManager.Instance is { Block: true }) Add("a blocked screen");
        return state;

        void Add(string what) => state[what] = state.GetValueOrDefault(what) + 1;
    }

    static int Listeners(FieldInfo field)
    {
        var heard = (Delegate?)field.GetValue(field.IsStatic ? null : OwnerOf(field));
        return heard?.GetInvocationList().Length ?? 0;
    }

    static object? OwnerOf(FieldInfo field)
    {
        var instance = field.DeclaringType!.GetProperty("Instance", Any);
        return instance is { GetMethod.IsStatic: true } ? instance.GetValue(null) : null;
    }
}
