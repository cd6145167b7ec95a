#:project ../src/Base/Base.csproj
// Lists what lies in the content and nothing names, and classes that nothing uses: dotnet run tools/unused.cs
//
// A name that code puts together counts as named, so $"rank_{rank}" keeps all ranks. It is a place to look, no verdict.

using System.Text.RegularExpressions;

var root = Base.ContentFolder.Root;
var bundles = Path.Combine(Base.ContentFolder.Path, "Bundles");
var config = Path.Combine(bundles, "Config");
var texts = Directory.GetFiles(config, "text_*.csv");

var sources = Files(Path.Combine(root, "src"), ".cs").ToArray();
var content = Files(Base.ContentFolder.Path, ".xml", ".json", ".csv", ".txt", ".glb").Except(texts);
var ends = sources.Concat(content).SelectMany(NamesIn).Distinct().SelectMany(Ends).ToHashSet();
var made = new Regex(string.Join('|', sources.SelectMany(MadeIn).Distinct()), RegexOptions.Compiled);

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
foreach (var type in inUse) Console.WriteLine($"{type} is in use and belongs beside the others");

// A file that names itself is not named yet.
static IEnumerable<string> NamesIn(string file)
{
    var own = Path.GetFileNameWithoutExtension(file);
    return Regex.Matches(File.ReadAllText(file), @"[\w.\-]+(/[\w.\-]+)*").Select(word => word.Value).Where(word => word != own);
}

// Patterns of the names that a source puts together.
static IEnumerable<string> MadeIn(string file)
{
    var text = File.ReadAllText(file);
    foreach (Match put in Regex.Matches(text, @"\$""([^""\\]*)"""))
    {
        var form = Regex.Replace(put.Groups[1].Value, @"\{[^}]*\}", "\0");
        if (Regex.IsMatch(form, @"^[\w./\0]*\0[\w./\0]*$") && form.Count(char.IsLetter) > 2)
            yield return $"^{Regex.Escape(form).Replace("\0", ".+")}$";
    }
    // Names that begin or end with a text of their own: "Map/bank_" + name.
    foreach (Match start in Regex.Matches(text, @"""([\w/]+[_/])""(?: \+|;)")) yield return $"^{start.Groups[1].Value}.+$";
    foreach (Match end in Regex.Matches(text, @"\+ ""(_\w+)""")) yield return $"^.+{end.Groups[1].Value}$";
}

// Members of enumerations have texts, too: VoiceMsgType.Help.
bool IsNamed(string name) => ends.Contains(name) || made.IsMatch(name) || name.Contains('.') && name.Split('.').All(ends.Contains);

string Name(string folder, string file)
{
    var name = Path.ChangeExtension(Path.GetRelativePath(Path.Combine(bundles, folder), file), null).Replace('\\', '/');
    return folder switch
    {
        // The variants of a sound have numbers below its name.
        "Sound" => Regex.Replace(name, @"/(up)?\d+$", ""),
        // A button brings its pressed look along.
        "Image" => Regex.Replace(name, "-down$", ""),
        _ => name,
    };
}

// A name may be written from any of its folders on.
static IEnumerable<string> Ends(string path)
{
    for (var at = 0; at >= 0; at = path.IndexOf('/', at + 1)) yield return at == 0 ? path : path[(at + 1)..];
}

static IEnumerable<string> Files(string folder, params string[] endings)
{
    var files = Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories);
    return files.Where(file => endings.Contains(Path.GetExtension(file)) && !file.Contains("/obj/"));
}
