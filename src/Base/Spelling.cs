namespace Base;

/// <summary>Suggests the correct name for a misspelt one.</summary>
public static class Spelling
{
    /// <summary>Returns a sentence that suggests the most similar name, to append to an error message; "" if no name is similar.</summary>
    /// <param name="format">Changes how the suggested name is written.</param>
    public static string Hint(string wrong, IEnumerable<string> names, Func<string, string>? format = null)
    {
        var best = names.Select(name => (Name: name, Distance: EditDistance(wrong.ToLowerInvariant(), name.ToLowerInvariant())))
            .OrderBy(x => x.Distance).FirstOrDefault();
        if (best.Name == null || best.Distance > Math.Max(2, wrong.Length / 3)) return "";
        return $" Did you mean {format?.Invoke(best.Name) ?? best.Name}?";
    }

    static int EditDistance(string a, string b)
    {
        var row = Enumerable.Range(0, b.Length + 1).ToArray();
        for (var i = 1; i <= a.Length; i++)
        {
            var diagonal = row[0];
            row[0] = i;
            for (var j = 1; j <= b.Length; j++)
            {
                var cost = Math.Min(Math.Min(row[j], row[j - 1]) + 1, diagonal + (a[i - 1] == b[j - 1] ? 0 : 1));
                diagonal = row[j];
                row[j] = cost;
            }
        }
        return row[b.Length];
    }
}
