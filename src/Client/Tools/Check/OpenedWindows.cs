using System.Text.RegularExpressions;
using Engine;

namespace Client;

/// <summary>
/// Checks the calls of <see cref="WindowManager.Open{T}"/> in the client's own source code: there must be a template with the name of the
/// class, and its root must have that component.
/// </summary>
public static partial class OpenedWindows
{
    /// <param name="folder">The folder of the sources. If it doesn't exist, there is nothing to check.</param>
    public static IEnumerable<TemplateException> FindProblems(string folder)
    {
        if (!Directory.Exists(folder)) return [];
        return from file in Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
               let text = File.ReadAllText(file)
               from Match call in OpenCall().Matches(text)
               let problem = FindProblem(call.Groups[1].Value)
               where problem != null
               select new TemplateException(file, text.AsSpan(0, call.Index).Count('\n') + 1, problem);
    }

    static string? FindProblem(string window)
    {
        if (new WindowAttribute().GetProblem(window) is { } missing) return missing;
        var path = WindowManager.NewWinName2BundlePath(window);
        // A template that can't be read has already been reported.
        return Templates.Find(path)?.Components.All(component => component.GetType().Name != window) == true
            ? $"The root of {path}.xml has no component {window}, so the window can't be opened."
            : null;
    }

    /// <summary>Finds calls without a window name, which open the window that is named after the class.</summary>
    [GeneratedRegex(@"\bWindowManager\.Open<(\w+)>\((?:\)|queue:)")] private static partial Regex OpenCall();
}
