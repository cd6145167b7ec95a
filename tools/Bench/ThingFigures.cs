using Common;
using Server;

namespace Bench;

/// <summary>
/// How trains, balls, snow globes, molehills and the present plane change their modes. Plays the same series of
/// matches without and with them.
/// </summary>
sealed class ThingFigures : IFigures
{
    /// <summary>Class ids. The mode sends the present plane, so it can't be left out of a map like the other things.</summary>
    const int PresentPlane = 748, Crate = 900;

    static readonly int[] modes = [10, 11, 13, 14, 17];

    public string Area => "things";

    int MatchCount { get; set; } = 40;
    int? OnlyMode { get; set; }

    /// <summary>For example, "./bench things 14 400" plays 400 matches of mode 14 without the train, and 400 with it.</summary>
    public void Configure(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) OnlyMode = numbers[0];
        if (numbers.Count > 1) MatchCount = numbers[1];
    }

    public IEnumerable<Figure> Measure()
    {
        Host.Current = new Host();
        PracticeServer.LoadTables();
        return modes.Where(mode => mode == (OnlyMode ?? mode)).SelectMany(Measure);
    }

    IEnumerable<Figure> Measure(int mode)
    {
        const int Rank = 5;
        var classes = GameEntityManager.Instance.EntityInfoDict;
        var info = GameManager.Instance.GameInfoDict[mode];
        var all = info.EntityList;
        var plane = classes[PresentPlane];
        info.EntityList = all.FindAll(thing =>
            classes[thing.ClassId] is not (PatrolSkillInfo or BallInfo or FixtureSkillInfo or PortalInfo));
        // The mode can only send a plane, so with another class it sends nothing.
        classes[PresentPlane] = classes[Crate];
        foreach (var figure in ModeFigures.Measure($"things.{mode}.without", mode, MatchCount, Rank)) yield return figure;
        info.EntityList = all;
        classes[PresentPlane] = plane;
        foreach (var figure in ModeFigures.Measure($"things.{mode}.with", mode, MatchCount, Rank)) yield return figure;
    }
}
