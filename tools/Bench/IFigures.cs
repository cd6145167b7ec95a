namespace Bench;

/// <summary>A measured value with a name such as "wire.match.write".</summary>
record Figure(string Name, double Value, string Unit);

/// <summary>A group of measurements. Classes that implement this are found automatically.</summary>
interface IFigures
{
    /// <summary>The first part of the names of all figures in the group, up to the first dot.</summary>
    string Area { get; }

    /// <summary>Whether the group is measured if no area is named on the command line.</summary>
    bool IsDefault => true;

    /// <summary>Sets options from the numbers that follow the name on the command line.</summary>
    void Configure(IReadOnlyList<int> numbers) { }

    IEnumerable<Figure> Measure();
}
