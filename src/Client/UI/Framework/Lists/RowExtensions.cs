using Engine;

namespace Client;

/// <summary>Rows of a window, each for one thing. They are kept: what was made for one opening is used again for the next.</summary>
static class RowExtensions
{
    /// <summary>Shows the first thing in the first row, the second in the second ... and hides the rows that are left.</summary>
    public static void Fill<TRow, TThing>(this IReadOnlyList<TRow> rows, IReadOnlyList<TThing> things, Action<TRow, TThing> show)
        where TRow : Component
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Obj.Active = i < things.Count;
            if (i < things.Count) show(rows[i], things[i]);
        }
    }

    /// <summary>The same, with as many rows as there are things.</summary>
    /// <param name="make">Makes a row when there are too few.</param>
    public static void Fill<TRow, TThing>(this List<TRow> rows, IReadOnlyList<TThing> things, Func<TRow> make, Action<TRow, TThing> show)
        where TRow : Component
    {
        while (rows.Count < things.Count) rows.Add(make());
        rows.Fill(things, show);
    }
}
