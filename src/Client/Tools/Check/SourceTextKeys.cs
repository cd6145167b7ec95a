using System.Text.RegularExpressions;
using Engine;

namespace Client;

/// <summary>
/// Looks up the keys of texts that the client's own sources name: the values of fields marked with <see cref="TextKeyAttribute"/>, and
/// what is given to methods for a first parameter that is marked so. Private methods are known in their own file only.
/// </summary>
public static partial class SourceTextKeys
{
    const string AttributeText = "[TextKey]";

    /// <param name="Asking">The methods of the file that take keys, and whether other files can call them.</param>
    sealed record Source(string File, string Text, ILookup<string, bool> Asking);

    /// <param name="folder">Where the sources lie; without them there is nothing to find.</param>
    public static IEnumerable<TemplateException> Problems(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        var files = Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Where(file => !file.Contains("/obj/"));
        var sources = files.Order(StringComparer.Ordinal).Select(Read).ToArray();
        var shared = sources.SelectMany(source => source.Asking).Where(method => method.Contains(true));
        var known = shared.Select(method => method.Key).ToHashSet();
        return
            from source in sources
            from Match literal in Literal().Matches(source.Text)
            where IsKey(source, known, literal)
            let problem = TextKeyAttribute.FindProblem(literal.Groups[1].Value)
            where problem != null
            select new TemplateException(source.File, source.Text.AsSpan(0, literal.Index).Count('\n') + 1, problem);
    }

    static Source Read(string file)
    {
        var text = File.ReadAllText(file);
        List<(string Name, bool Shared)> found = [];
        const string asking = $"({AttributeText} string";
        for (var at = Next(0); at >= 0; at = Next(at + 1))
        {
            var line = text.AsSpan(text.LastIndexOf('\n', at) + 1).TrimStart();
            found.Add((NameBefore(text.AsSpan(0, at)), line.StartsWith("public") || line.StartsWith("protected")));
        }
        return new(file, text, found.ToLookup(method => method.Name, method => method.Shared));

        int Next(int from) => text.IndexOf(asking, from, StringComparison.Ordinal);
    }

    static bool IsKey(Source source, HashSet<string> known, Match literal)
    {
        var before = source.Text.AsSpan(0, literal.Index);
        // Parts of keys, and what something is compared with.
        if (before[^1] is '$' or '@' or '"' || source.Text.AsSpan(literal.Index + literal.Length).StartsWith(" +")) return false;
        foreach (var sign in (string[])["+ ", "== ", "!= ", " is "])
            if (before.EndsWith(sign)) return false;
        if (before[(before.LastIndexOf('\n') + 1)..].TrimStart().StartsWith(AttributeText)) return true;
        var asker = FindCalledMethod(before);
        return known.Contains(asker) || source.Asking.Contains(asker);
    }

    /// <summary>The method whose first argument comes next; "" for any other place.</summary>
    static string FindCalledMethod(ReadOnlySpan<char> text)
    {
        var closed = 0;
        for (var i = text.Length - 1; i > 0; i--)
            switch (text[i])
            {
                case ')': closed++; break;
                case '(' when closed == 0: return NameBefore(text[..i]);
                case '(': closed--; break;
                case ',' when closed == 0:
                case ';' or '{' or '}': return "";
            }
        return "";
    }

    static string NameBefore(ReadOnlySpan<char> text)
    {
        var start = text.Length;
        while (start > 0 && char.IsLetterOrDigit(text[start - 1])) start--;
        return text[start..].ToString();
    }

    [GeneratedRegex(@"""([\w.]+)""")] private static partial Regex Literal();
}
