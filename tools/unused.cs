#:project ../src/Base/Base.csproj
// Lists what lies in the content and nothing names, and classes that nothing uses: dotnet run tools/unused.cs
//
// A name that code puts together counts as named, so $"rank_{rank}" keeps all ranks. It is a place to look, no verdict.

using System.Text.RegularExpressions;

var root = Base.ContentFolder.Root;
var bundles = Path.Combine(Base.ContentFolder.Path, "Bundles");
var config = Path.Combine(bundles, "Config");
var texts = Directory.GetFiles(config, "text_*.csv");

var named = new HashSet<string>();
var patterns = new HashSet<string>();
foreach (var file in Files(Path.Combine(root, "src"), ".cs").Concat(Files(Base.ContentFolder.Path, ".xml", ".json", ".csv", ".txt", ".glb")).Except(texts))
{
    var text = File.ReadAllText(file);
    // A file that names itself is not named yet.
    foreach (Match word in Regex.Matches(text, @"[\w.\-]+(/[\w.\-]+)*"))
        if (Path.GetFileNameWithoutExtension(file) is var own && word.Value != own) named.Add(word.Value);
    if (!file.EndsWith(".cs")) continue;
    foreach (Match put in Regex.Matches(text, @"\$""([^""\\]*)"""))
        if (Regex.Replace(put.Groups[1].Value, @"\{[^}]*\}", "\0") is var form && Regex.IsMatch(form, @"^[\w./\0]*\0[\w./\0]*$") && form.Count(char.IsLetter) > 2)
            patterns.Add($"^{Regex.Escape(form).Replace("\0", ".+")}$");
    // Names that begin or end with a text of their own: "Map/bank_" + name.
    foreach (Match start in Regex.Matches(text, @"""([\w/]+[_/])""(?: \+|;)")) patterns.Add($"^{start.Groups[1].Value}.+$");
    foreach (Match end in Regex.Matches(text, @"\+ ""(_\w+)""")) patterns.Add($"^.+{end.Groups[1].Value}$");
}
var made = new Regex(string.Join('|', patterns), RegexOptions.Compiled);
var ends = named.SelectMany(Ends).ToHashSet();

foreach (var folder in new[] { "Animator", "Clip", "Image", "Material", "Model", "Sound" })
    foreach (var name in Files(Path.Combine(bundles, folder), ".xml", ".png", ".glb", ".ogg").Select(file => Name(folder, file)).Distinct().Order())
        if (!IsNamed(name)) Console.WriteLine($"{folder}/{name}");
foreach (var file in texts)
    foreach (var key in File.ReadLines(file).Skip(2).Where(line => !line.StartsWith('#')).Select(line => line.Split(',')[0]).Where(key => !IsNamed(key)))
        Console.WriteLine($"{Path.GetFileName(file)}: {key}");

var (idle, inUse) = Tools.IdleClasses.Find(root);
foreach (var type in idle) Console.WriteLine(type);
foreach (var type in inUse) Console.WriteLine($"{type} is in use and no longer spare");

// Members of enumerations have texts, too: VoiceMsgType.Help.
bool IsNamed(string name) => ends.Contains(name) || made.IsMatch(name) || name.Contains('.') && name.Split('.').All(ends.Contains);

string Name(string folder, string file)
{
    var name = Path.ChangeExtension(Path.GetRelativePath(Path.Combine(bundles, folder), file), null).Replace('\\', '/');
    // The variants of a sound have numbers below its name, and a button brings its pressed look along.
    return folder == "Sound" ? Regex.Replace(name, @"/(up)?\d+$", "") : folder == "Image" ? Regex.Replace(name, "-down$", "") : name;
}

// A name may be written from any of its folders on.
static IEnumerable<string> Ends(string path)
{
    for (var at = 0; at >= 0; at = path.IndexOf('/', at + 1)) yield return at == 0 ? path : path[(at + 1)..];
}

static IEnumerable<string> Files(string folder, params string[] endings) =>
    Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Where(file => endings.Contains(Path.GetExtension(file)) && !file.Contains("/obj/"));
