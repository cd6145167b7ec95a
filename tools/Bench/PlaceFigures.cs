/*
 * Plays a series of robot matches in each chosen mode and turns the positions that a PlaceWatch
 * gathers into one picture and two figures. Configure has to run before Measure, which reads the
 * chosen mode as soon as it is called. RobotSeries.Modes loads the game tables, and only then can
 * the method for a single mode look up its map. That method writes the picture before it returns
 * its first figure.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Bench;

/// <summary>
/// Shows map designers where toys walk, are knocked out and find weapons. For example, "./bench places 11 400" plays 400 matches of
/// mode 11 and draws them into out/places, with more red where more happens. Robots aren't people, so a corner that they avoid may
/// still be fun for children.
/// </summary>
sealed class PlaceFigures : IFigures
{
    int matchCount = 100;
    int? onlyMode;

    public string Area => "places";

    public bool IsDefault => false;

    public void Configure(IReadOnlyList<int> numbers)
    {
        if (numbers.Count > 0) onlyMode = numbers[0];
        if (numbers.Count > 1) matchCount = numbers[1];
    }

    public IEnumerable<Figure> Measure() => RobotSeries.Modes(onlyMode).SelectMany(Measure);

    IEnumerable<Figure> Measure(int mode)
    {
        var map = GameManager.Instance.GetGameInfo(mode)!.Map!;
        var matches = RobotSeries.Play(matchCount, rank: 5, robots =>
        {
            // Matches run on several threads, so each has a watch of its own, and the lists are
            // merged after all have ended.
            var watch = new PlaceWatch();
            robots.Play(mode, onStep: watch.Update);
            return watch;
        });
        var walks = matches.SelectMany(match => match.Walks).ToList();
        Draw(map, walks, matches.SelectMany(match => match.Falls), matches.SelectMany(match => match.Finds));

        var visits = walks.CountBy(place => (GameMap.ToCell(place.X), GameMap.ToCell(place.Z))).ToDictionary();
        var floor = map.GetCells().Where(cell => map[cell.X, cell.Z] is { Shape: MapShape.None, Terrain: not (8 or 9) }).ToList();
        // A tenth of the average, in whole numbers: 45,000 samples on 900 cells give 50, then 5,
        // so cells with 0 to 4 samples count as empty.
        var minVisits = walks.Count / floor.Count / 10;
        yield return new($"places.{mode}.empty", 100.0 * floor.Count(cell => visits.GetValueOrDefault(cell) < minVisits) / floor.Count,
            $"% of the floor of {map.Name} has less than a tenth of the average visits");
        // The median is taken from the sorted waits, and is 0 if no toy found a weapon.
        var waits = matches.SelectMany(match => match.Waits).Order().ToList();
        yield return new($"places.{mode}.weapon", waits.ElementAtOrDefault(waits.Count / 2), "s from spawning to picking up a weapon");
    }

    static void Draw(GameMap map, params IEnumerable<Vector3>[] layers)
    {
        const int Gap = 6;
        var sheets = layers.Select(places => new HeatMap(map, places).Draw()).ToList();
        // There is no gap after the last sheet, so three sheets 100 wide need 3 * 106 - 6 = 312
        // pixels.
        var all = new Texture((sheets[0].Width + Gap) * sheets.Count - Gap, sheets[0].Height);
        foreach (var (index, sheet) in sheets.Index()) all.Copy(sheet.Pixels, sheet.Width, index * (sheet.Width + Gap), 0);
        var folder = Directory.CreateDirectory(Path.Combine(ContentFolder.Root, "out/places"));
        File.WriteAllBytes(Path.Combine(folder.FullName, map.Name + ".png"), all.ToPng());
    }
}
