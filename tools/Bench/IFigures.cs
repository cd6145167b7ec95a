namespace Bench;

/// <summary>A value with a name like "wire.match.write".</summary>
record Figure(string Name, double Value, string Unit);

/// <summary>Figures that belong together. A class that implements this is found by itself.</summary>
interface IFigures
{
    /// <summary>How the names begin, up to the first point.</summary>
    string Area { get; }

    /// <summary>Whether they belong to what is measured when nobody names an area.</summary>
    bool IsUsual => true;

    /// <summary>Takes the numbers that follow the name on the command line.</summary>
    void Choose(IReadOnlyList<int> numbers) { }

    IEnumerable<Figure> Measure();
}
