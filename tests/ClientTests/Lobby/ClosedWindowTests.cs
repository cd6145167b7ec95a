using System.Reflection;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

public sealed class ClosedWindowTests : IDisposable
{
    const BindingFlags Any =
        BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    /// <summary>The event fields of client and engine that are static or belong to a singleton.</summary>
    static readonly FieldInfo[] events =
    [
        .. from type in typeof(MeManager).Assembly.GetTypes().Concat(typeof(Loop).Assembly.GetTypes())
           where !type.ContainsGenericParameters && !type.Name.Contains('<')
           from field in type.GetFields(Any)
           where typeof(MulticastDelegate).IsAssignableFrom(field.FieldType)
           where field.IsStatic || GetSingleton(field) != null
           select field,
    ];

    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Opens each window twice. The second time nothing has to be created any more, so whatever has increased since then is a leak.
    /// </summary>
    [Fact]
    public void A_closed_window_leaves_nothing_behind()
    {
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(3);
        List<string> leaks = [];
        foreach (var name in TemplateCheck.GetNames("Prefabs/NewUI").Where(IsOfLobby))
        {
            OpenAndClose(name);
            var before = TakeSnapshot();
            OpenAndClose(name);
            foreach (var (key, countNow) in TakeSnapshot())
            {
                var countBefore = before.GetValueOrDefault(key);
                if (countNow > countBefore) leaks.Add($"{name}: {key}, {countBefore} before and {countNow} now");
            }
        }
        Assert.True(leaks.Count == 0, string.Join('\n', leaks));
        Assert.Empty(game.Errors);
    }

    /// <summary>Excludes result windows, which go with their scene, and the connect panel, which replaces the player.</summary>
    static bool IsOfLobby(string name) =>
        !name.Contains("Complete") && name != WindowName.CONNECT_PANEL && Templates.Find("NewUI/" + name)?.Get<PopupWindow>() != null;

    void OpenAndClose(string name)
    {
        WindowOpeners.Open(name);
        game.Run(0.7);
        WindowManager.Instance.CloseAll();
        game.Run(1);
    }

    /// <summary>Counts event listeners, root objects of the scene and looping sounds, and whether input is blocked.</summary>
    static Dictionary<string, int> TakeSnapshot()
    {
        var state = events.ToDictionary(field => $"{field.DeclaringType!.Name}.{field.Name}", CountListeners);
        foreach (var obj in Scenes.All())
        {
            if (obj.Parent == null) Add(obj.Name);
            if (obj.ActiveInTree && obj.Get<AudioSource>() is { IsPlaying: true, Loop: true } source) Add($"the sound {source.Clip?.Name}");
        }
        if (UserOperateBlockManager.Instance is { Block: true }) Add("a blocked screen");
        return state;

        void Add(string key) => state[key] = state.GetValueOrDefault(key) + 1;
    }

    static int CountListeners(FieldInfo field)
    {
        var handlers = (Delegate?)field.GetValue(field.IsStatic ? null : GetSingleton(field));
        return handlers?.GetInvocationList().Length ?? 0;
    }

    static object? GetSingleton(FieldInfo field)
    {
        var instance = field.DeclaringType!.GetProperty("Instance", Any);
        return instance is { GetMethod.IsStatic: true } ? instance.GetValue(null) : null;
    }
}
