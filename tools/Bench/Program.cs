using System.Globalization;
using Bench;

foreach (var type in typeof(IFigures).Assembly.GetTypes().Where(type => type.IsClass && type.IsAssignableTo(typeof(IFigures))).OrderBy(type => type.Name))
{
    var figures = (IFigures)Activator.CreateInstance(type)!;
    if (args.Length > 0 && !args.Any(name => name.Split('.')[0] == figures.Area)) continue;
    figures.Choose([.. args.Where(arg => arg.All(char.IsDigit)).Select(int.Parse)]);
    foreach (var (name, value, unit) in figures.Measure())
        if (args.Length == 0 || args.Any(name.StartsWith))
            Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.##} {unit}"));
}
