using Client;
using Engine;

namespace Bench;

/// <summary>
/// How fast the lobby is drawn, with its robot and its panel. Frames are rendered offscreen, and in software if there is no graphics card.
/// </summary>
sealed class LobbyFigures : IFigures
{
    const double Frame = 1 / 30.0;

    public string Area => "lobby";

    public IEnumerable<Figure> Measure()
    {
        SampleState.Begin();
        Scenes.Load("Lobby");
        Loop.Run(4);
        foreach (var figure in Bench.Measure.Updates("lobby.update", 300, Step)) yield return figure;
        using var window = new GameWindow("bench", hidden: true);
        foreach (var figure in Bench.Measure.Frames("lobby.draw", window, Step)) yield return figure;
    }

    static void Step() => Loop.Step(Frame);
}
