using System.Text.RegularExpressions;
using Engine;

namespace Client;

/// <summary>
/// Checks the text keys in the client's own source code: the values of fields that are marked with <see cref="TextKeyAttribute"/>, and the
/// arguments of methods whose first parameter is marked. Private methods are only considered in their own file.
/// </summary>
public static partial class SourceTextKeys
{
    const string AttributeText = "[TextKey]";

    /// <param name="KeyMethods">The file's methods that take a key, and whether other files can call them.</param>
    sealed record Source(string File, string Text, ILookup<string, bool> KeyMethods);

    /// <param name="folder">The folder of the sources. If it doesn't exist, there is nothing to check.</param>
    public static IEnumerable<TemplateException> FindProblems(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        var files = Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Where(file => !file.Contains("/obj/"));
        var sources = files.Order(StringComparer.Ordinal).Select(Read).ToArray();
        var sharedMethods = sources.SelectMany(source => source.KeyMethods).Where(method => method.Contains(true));
        var sharedMethodNames = sharedMethods.Select(method => method.Key).ToHashSet();
        return
            from source in sources
            from Match literal in Literal().Matches(source.Text)
            where IsKey(source, sharedMethodNames, literal)
            let problem = TextKeyAttribute.FindProblem(literal.Groups[1].Value)
            where problem != null
            select new TemplateException(source.File, source.Text.AsSpan(0, literal.Index).Count('\n') + 1, problem);
    }

    static Source Read(string file)
    {
        var text = File.ReadAllText(file);
        List<(string Name, bool Shared)> methods = [];
        const string parameterText = $"({AttributeText} string";
        for (var index = Next(0); index >= 0; index = Next(index + 1))
        {
            var line = text.AsSpan(text.LastIndexOf('\n', index) + 1).TrimStart();
            methods.Add((NameBefore(text.AsSpan(0, index)), line.StartsWith("public") || line.StartsWith("protected")));
        }
        return new(file, text, methods.ToLookup(method => method.Name, method => method.Shared));

        int Next(int from) => text.IndexOf(parameterText, from, StringComparison.Ordinal);
    }

    static bool IsKey(Source source, HashSet<string> sharedMethodNames, Match literal)
    {
        var textBefore = source.Text.AsSpan(0, literal.Index);
        // Skip parts of keys and the operands of comparisons.
        if (textBefore[^1] is '$' or '@' or '"' || source.Text.AsSpan(literal.Index + literal.Length).StartsWith(" +")) return false;
        foreach (var operation in (string[])["+ ", "== ", "!= ", " is "])
            if (textBefore.EndsWith(operation)) return false;
        if (textBefore[(textBefore.LastIndexOf('\n') + 1)..].TrimStart().StartsWith(AttributeText)) return true;
        var calledMethod = FindCalledMethod(textBefore);
        return sharedMethodNames.Contains(calledMethod) || source.KeyMethods.Contains(calledMethod);
    }

    /// <summary>Returns the name of the method whose first argument follows the text, or "" if none does.</summary>
    static string FindCalledMethod(ReadOnlySpan<char> text)
    {
        var closedParentheses = 0;
        for (var i = text.Length - 1; i > 0; i--)
            switch (text[i])
            {
                case ')': closedParentheses++; break;
                case '(' when closedParentheses == 0: return NameBefore(text[..i]);
                case '(': closedParentheses--; break;
                case ',' when closedParentheses == 0:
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
