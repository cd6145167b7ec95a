/*
 * Finds the classes that implement IFigures, picks the areas named by the arguments and prints
 * their figures. If several areas are chosen, it starts itself once for each, one after another,
 * and returns the highest exit code. A single area is configured and measured right here.
 */
using System.Diagnostics;
using System.Globalization;
using Bench;

var classes = typeof(IFigures).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(IFigures)));
var areas = classes.OrderBy(type => type.Name).Select(type => (IFigures)Activator.CreateInstance(type)!).ToList();
if (args.FirstOrDefault(arg => !IsNumber(arg) && !areas.Exists(figures => IsFor(arg, figures))) is { } unknown)
{
    Console.Error.WriteLine($"There is no area {unknown}, only {string.Join(", ", areas.Select(figures => figures.Area))}.");
    return 2;
}
var chosen = areas.Where(figures => args.Length == 0 ? figures.IsDefault : args.Any(arg => IsFor(arg, figures))).ToList();
// Each area runs in its own process, so that none benefits from what another has already loaded.
if (chosen.Count > 1) return chosen.Max(figures =>
{
    // Numbers go to every chosen area, but names only to their own, so "pace person 10" starts
    // "pace 10" and "person 10".
    var areaArgs = args.Length == 0 ? [figures.Area] : args.Where(arg => IsFor(arg, figures) || IsNumber(arg));
    using var process = Process.Start(Environment.ProcessPath!, areaArgs);
    process.WaitForExit();
    return process.ExitCode;
});

foreach (var figures in chosen)
{
    figures.Configure([.. args.Where(IsNumber).Select(int.Parse)]);
    // The whole area is measured even if an argument such as "pace.played" limits what is printed.
    foreach (var (name, value, unit) in figures.Measure())
        if (args.Any(name.StartsWith))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.##} {unit}"));
}
return 0;

static bool IsFor(string arg, IFigures figures) => arg.Split('.')[0] == figures.Area;
static bool IsNumber(string arg) => arg.All(char.IsDigit);
