#:project ../src/Base/Base.csproj
// Lists files and texts in the content that nothing refers to, and classes that nothing uses: dotnet run tools/unused.cs
//
// Names that code assembles count as used, so $"rank_{rank}" keeps all ranks. The results are hints, not proof.

using System.Text.RegularExpressions;

var root = Base.ContentFolder.Root;
var bundles = Path.Combine(Base.ContentFolder.Path, "Bundles");
var config = Path.Combine(bundles, "Config");
var texts = Directory.GetFiles(config, "text_*.csv");

var sources = Files(Path.Combine(root, "src"), ".cs").ToArray();
var content = Files(Base.ContentFolder.Path, ".xml", ".json", ".csv", ".txt", ".glb").Except(texts);
var knownNames = sources.Concat(content).SelectMany(NamesIn).Distinct().SelectMany(PathEnds).ToHashSet();
var namePatterns = new Regex(string.Join('|', sources.SelectMany(PatternsIn).Distinct()), RegexOptions.Compiled);

foreach (var folder in new[] { "Animator", "Clip", "Image", "Material", "Model", "Sound" })
{
    var names = Files(Path.Combine(bundles, folder), ".xml", ".png", ".glb", ".ogg").Select(file => Name(folder, file));
    foreach (var name in names.Distinct().Order().Where(name => !IsNamed(name))) Console.WriteLine($"{folder}/{name}");
}
foreach (var file in texts)
{
    var keys = File.ReadLines(file).Skip(2).Where(line => !line.StartsWith('#')).Select(line => line.Split(',')[0]);
    foreach (var key in keys.Where(key => !IsNamed(key))) Console.WriteLine($"{Path.GetFileName(file)}: {key}");
}

var (idle, inUse) = Tools.IdleClasses.Find(root);
foreach (var type in idle) Console.WriteLine(type);
foreach (var type in inUse) Console.WriteLine($"{type} is in use, so it doesn't belong in a folder named Unused");

// Returns all names in a file except its own, because a file that mentions itself isn't used yet.
static IEnumerable<string> NamesIn(string file)
{
    var ownName = Path.GetFileNameWithoutExtension(file);
    return Regex.Matches(File.ReadAllText(file), @"[\w.\-]+(/[\w.\-]+)*").Select(word => word.Value).Where(word => word != ownName);
}

// Returns patterns for the names that a source assembles.
static IEnumerable<string> PatternsIn(string file)
{
    var text = File.ReadAllText(file);
    foreach (Match match in Regex.Matches(text, @"\$""([^""\\]*)"""))
    {
        var pattern = Regex.Replace(match.Groups[1].Value, @"\{[^}]*\}", "\0");
        if (Regex.IsMatch(pattern, @"^[\w./\0]*\0[\w./\0]*$") && pattern.Count(char.IsLetter) > 2)
            yield return $"^{Regex.Escape(pattern).Replace("\0", ".+")}$";
    }
    // Names that are assembled from a string and a variable part: "Map/bank_" + name.
    foreach (Match start in Regex.Matches(text, @"""([\w/]+[_/])""(?: \+|;)")) yield return $"^{start.Groups[1].Value}.+$";
    foreach (Match end in Regex.Matches(text, @"\+ ""(_\w+)""")) yield return $"^.+{end.Groups[1].Value}$";
}

// Enum members have texts too, with keys such as VoiceMsgType.Help.
bool IsNamed(string name) =>
    knownNames.Contains(name) || namePatterns.IsMatch(name) || name.Contains('.') && name.Split('.').All(knownNames.Contains);

string Name(string folder, string file)
{
    var name = Path.ChangeExtension(Path.GetRelativePath(Path.Combine(bundles, folder), file), null).Replace('\\', '/');
    return folder switch
    {
        // The variants of a sound are numbered files in a folder with the sound's name.
        "Sound" => Regex.Replace(name, @"/(up)?\d+$", ""),
        // Buttons find their pressed image by the name of the normal one.
        "Image" => Regex.Replace(name, "-down$", ""),
        _ => name,
    };
}

// Returns all ends of a path, because a name may leave out its first folders.
static IEnumerable<string> PathEnds(string path)
{
    for (var at = 0; at >= 0; at = path.IndexOf('/', at + 1)) yield return at == 0 ? path : path[(at + 1)..];
}

static IEnumerable<string> Files(string folder, params string[] endings)
{
    var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories);
    return files.Where(file => endings.Contains(Path.GetExtension(file)) && !file.Contains("/obj/"));
}
