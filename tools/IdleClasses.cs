using System.Text.RegularExpressions;

namespace Tools;

/// <summary>
/// Searches the sources for classes that the program never uses. The search starts with the command line, the tools and the templates, and
/// continues with everything that the classes found so far mention. Classes that only samples and tests use count as idle too, except for
/// tools. The search compares words, so a class also counts as used if something else has the same name.
/// </summary>
public static partial class IdleClasses
{
    const string Unused = "/Unused/";

    /// <param name="Called">The words by which code refers to the type. For extensions these are the names of their members.</param>
    sealed record Type(string Name, string File, HashSet<string> Words, HashSet<string> Called);

    /// <returns>The idle classes outside of folders named "Unused", and the classes in such folders that are used by now.</returns>
    public static (string[] Idle, string[] InUse) Find(string root)
    {
        var types = Files(Path.Combine(root, "src"), ".cs").SelectMany(file => Types(root, file)).ToArray();
        var called = types.SelectMany(type => type.Called.Select(word => (word, type))).ToLookup(call => call.word, call => call.type);
        var found = new HashSet<Type>();
        var words = new Queue<string>(GetStartingFiles(root).SelectMany(file => Words(File.ReadAllText(file))).Distinct());
        var seen = words.ToHashSet();
        while (words.TryDequeue(out var word))
            foreach (var type in called[word])
                if (found.Add(type))
                    foreach (var next in type.Words.Where(seen.Add)) words.Enqueue(next);
        var unusedFolderTypes = types.Where(type => type.File.Contains(Unused)).ToArray();
        var otherTypes = types.Except(unusedFolderTypes).ToArray();
        var idle = otherTypes.Where(type => !found.Contains(type) && !type.File.Contains("/Tools/", StringComparison.OrdinalIgnoreCase));
        // Skip partial classes, which may keep only their unused members in such a folder.
        var names = otherTypes.Select(type => type.Name).ToHashSet();
        var inUse = unusedFolderTypes.Where(type => found.Contains(type) && !names.Contains(type.Name));
        return ([.. idle.Select(Format)], [.. inUse.Select(Format)]);
    }

    static string Format(Type type) => $"{type.File}: {type.Name}";

    static IEnumerable<string> GetStartingFiles(string root)
    {
        var bundles = Path.Combine(root, "content", "Bundles");
        var content = Files(bundles, ".xml").Concat(Files(Path.Combine(bundles, "Config"), ".json"));
        return
        [
            .. content.Where(file => !file.Contains("/Samples/") && !file.Contains("/Gallery/")),
            .. Files(Path.Combine(root, "tools"), ".cs"),
            Path.Combine(root, "src", "App", "Program.cs"),
        ];
    }

    static IEnumerable<Type> Types(string root, string file)
    {
        var text = Comment().Replace(File.ReadAllText(file), "");
        Match[] starts = [.. Declaration().Matches(text).Cast<Match>()];
        if (starts.Length == 0) yield break;
        var usings = text[..starts[0].Index];
        foreach (var (i, start) in starts.Index())
        {
            var body = text[start.Index..(i + 1 < starts.Length ? starts[i + 1].Index : text.Length)];
            var name = start.Groups["name"].Value;
            var words = Words(usings + body);
            // Being listed in SerializeType doesn't count as a use, except for actions, because any peer may start them.
            if (name == "SerializeType") words.RemoveWhere(word => !word.EndsWith("Entity"));
            yield return new(name, Path.GetRelativePath(root, file).Replace('\\', '/'), words, [.. Calls(name, body)]);
        }
    }

    static IEnumerable<string> Calls(string name, string body)
    {
        yield return name;
        // Some classes are found by other names: entities, modes and skill steps by their kind, the view of an action by its record.
        if (NamedFor().Match(name) is { Success: true } rule) yield return rule.Groups["by"].Value;
        // The components that show them in templates have only their full name.
        if (!name.StartsWith("My")) yield return name.Replace("StInfo", "").Replace("Info", "");
        yield return name + "Entity";
        // Message handlers are found by their attribute.
        if (body.StartsWith("[MessageHandler")) yield return "MessageHandlerAttribute";
        var extensions = body.Contains("\n    extension(") ? ExtensionMember() : ExtensionMethod();
        foreach (Match member in extensions.Matches(body)) yield return member.Groups["name"].Value;
    }

    static HashSet<string> Words(string text) => [.. Word().Matches(text).Select(word => word.Value)];

    static IEnumerable<string> Files(string folder, string ending)
    {
        var files = Directory.EnumerateFiles(folder, $"*{ending}", SearchOption.AllDirectories).Select(file => file.Replace('\\', '/'));
        return files.Where(file => !file.Contains("/obj/")).Order(StringComparer.Ordinal);
    }

    const RegexOptions Named = RegexOptions.ExplicitCapture, NamedByLine = Named | RegexOptions.Multiline;

    const string Attributes = @"(\[.*\]\r?\n)*", Modifiers = "((public|internal|static|abstract|sealed|partial|readonly|ref|unsafe) )*",
        Kinds = @"(class|record struct|record class|record|struct|interface|enum|delegate [\w<>?,\[\] ]+?)";

    [GeneratedRegex(@"(?<![:""])//.*")]
    private static partial Regex Comment();

    [GeneratedRegex(@"[A-Za-z_]\w*")]
    private static partial Regex Word();

    [GeneratedRegex($@"^{Attributes}{Modifiers}{Kinds} (?<name>\w+)", NamedByLine)]
    private static partial Regex Declaration();

    [GeneratedRegex(@"\b(?<name>\w+)(<[^>(]*>)?\((\[[^\]]*\] ?)?this ", Named)]
    private static partial Regex ExtensionMethod();

    [GeneratedRegex(@"^        public (static )?[\w<>?\[\], .]+ (?<name>\w+)\b", NamedByLine)]
    private static partial Regex ExtensionMember();

    [GeneratedRegex(@"^(GridTerrain(?<by>\w+)Info|(GameInfo|Game)(?<by>\w+)|(?<by>\w+)(Entity|Attribute|Use|Step))$", Named)]
    private static partial Regex NamedFor();
}
