using Engine;

namespace Client;

/// <summary>Helpers for windows that show one item per row. The row objects are kept and reused when the window opens again.</summary>
static class RowExtensions
{
    /// <summary>Shows each item in the row with the same index, and hides the remaining rows.</summary>
    public static void Fill<TRow, TItem>(this IReadOnlyList<TRow> rows, IReadOnlyList<TItem> items, Action<TRow, TItem> show)
        where TRow : Component
    {
        for (var i = 0; i < rows.Count; i++)
        {
            rows[i].Obj.Active = i < items.Count;
            if (i < items.Count) show(rows[i], items[i]);
        }
    }

    /// <summary>Creates missing rows, shows each item in the row with the same index, and hides the remaining rows.</summary>
    public static void Fill<TRow, TItem>(this List<TRow> rows, IReadOnlyList<TItem> items, Func<TRow> createRow, Action<TRow, TItem> show)
        where TRow : Component
    {
        while (rows.Count < items.Count) rows.Add(createRow());
        rows.Fill(items, show);
    }
}
