using System.Numerics;
using Client;
using ClientTests.Services;
using Engine;

namespace ClientTests.Lobby;

/// <summary>Somebody presses, drags and types whatever there is, in the lobby and in the matches that he comes into.</summary>
public sealed class CuriousTests : IDisposable
{
    const int Deeds = 500;

    readonly RunningGame game = new();

    public CuriousTests() => Screen.Resize(1280, 720);

    public void Dispose() => game.Dispose();

    [Theory(Explicit = true), InlineData(1, 0), InlineData(2, 0), InlineData(3, 10), InlineData(4, 13), InlineData(5, 17)]
    public void Whatever_is_pressed_nothing_fails(int seed, int mode)
    {
        var (random, trail, me) = (new Random(seed), new List<string>(), SampleState.Load("player"));
        foreach (var other in SampleNeighbours.Load().People) game.Server.Add(other.Player, other.Follows ? [me.Id] : []);
        me.ImageURLDict.Clear();
        game.Server.Add(me);
        game.Until(() => Scenes.Find<LoginPanel>() != null, "The lobby");
        SampleState.Connect(game.Server.LetIn(me.Id));
        game.Until(() => LobbyUIRoot.Instance is { RootUIReady: true }, "The player");
        if (mode > 0) game.Play(mode);

        for (var deed = 0; deed < Deeds; deed++)
        {
            trail.Add(DoSomething(random));
            game.Run(random.Next(5) == 0 ? 2 : 0.3);
            Assert.True(game.Errors.Count == 0, $"{string.Join('\n', game.Errors)}\nafter {string.Join(", ", trail.TakeLast(20))}");
        }
    }

    string DoSomething(Random random)
    {
        var place = new Vector2(random.Next(1280), random.Next(720));
        switch (random.Next(12))
        {
            case 0: return Push(InputKind.KeyDown, InputKind.KeyUp, random.Next(2) == 0 ? Key.Escape : Key.Enter);
            case 1:
                Input.Push(new(InputKind.Text, Text: "<b>Pip"));
                return "words";
            case 2: return Drag(place, new(random.Next(1280), random.Next(720))) + " drag";
            case 3 when Camera.Main is { } eye && Any<ModelButton>(random) is { } thing:
                var at = eye.ToScreen(thing.Position);
                return Drag(new(at.X, at.Y), new(at.X, at.Y)) + thing.Name;
            default:
                if (Any<Control>(random) is not { } control) return "nothing";
                place = Canvas.ToScreen(control.ToWorld(new(control.Area!.Rect.Centre, 0)));
                return Drag(place, place) + $"{control.GetAbove<PopupWindow>()?.Obj.Name}/{control.Parent?.Name}/{control.Name}";
        }
    }

    static SceneObject? Any<T>(Random random) where T : Component
    {
        var all = Scenes.Roots.SelectMany(root => root.GetAllBelow<T>()).Where(found => found.IsInPlay()).ToList();
        return all.Count == 0 ? null : all[random.Next(all.Count)].Obj;
    }

    string Push(InputKind down, InputKind up, Key key)
    {
        Input.Push(new(down, Key: key));
        game.Run(0.1);
        Input.Push(new(up, Key: key));
        return $"{key}";
    }

    string Drag(Vector2 from, Vector2 to)
    {
        foreach (var (kind, at) in new[] { (InputKind.PointerMove, from), (InputKind.PointerDown, from), (InputKind.PointerMove, to), (InputKind.PointerUp, to) })
        {
            Input.Push(new(kind, 0, at));
            game.Run(0.05);
        }
        return "";
    }
}
