using Engine;

namespace Bench;

/// <summary>
/// How fast a match is drawn, and how long an update takes without drawing. Frames are rendered offscreen, and in software if
/// there is no graphics card.
/// </summary>
sealed class DrawFigures : IFigures
{
    const double Frame = 1 / 60.0;

    public string Area => "draw";

    public IEnumerable<Figure> Measure()
    {
        var scene = new MatchScene();
        for (var i = 0; i < 200; i++) Step();
        foreach (var figure in Bench.Measure.Updates("draw.update", 600, Step)) yield return figure;
        using var window = new GameWindow("bench", hidden: true);
        foreach (var figure in Bench.Measure.Frames("draw.match", window, Step)) yield return figure;

        void Step()
        {
            scene.Animate();
            Loop.Step(Frame);
        }
    }
}
