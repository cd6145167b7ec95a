using System.Text.RegularExpressions;
using Base;
using Tools;

namespace BaseTests;

/// <summary>Rules for the source code that the compiler can't check.</summary>
public partial class SourceTests
{
    static readonly (string File, string Text)[] sources =
        [.. new[] { "src", "tests" }
            .SelectMany(folder => Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, folder), "*.cs", SearchOption.AllDirectories))
            .Select(file => (Path.GetRelativePath(ContentFolder.Root, file), File.ReadAllText(file)))];

    [Fact]
    public void Comments_that_wait_for_a_class_are_gone_once_it_exists()
    {
        var classes = sources.SelectMany(s => TypeName().Matches(s.Text)).Select(m => m.Groups[1].Value).ToHashSet();
        var outdated = sources.SelectMany(s => WaitsFor().Matches(s.Text)
            .Where(m => classes.Contains(m.Groups[1].Value))
            .Select(m => $"{s.File}: {m.Value}"));
        Assert.Empty(outdated);
    }

    [Fact]
    public void No_two_files_share_a_name()
    {
        var ownSources = sources.Where(source => !source.File.Contains("/obj/"));
        var duplicates = ownSources.CountBy(source => Path.GetFileName(source.File)).Where(name => name.Value > 1);
        Assert.Empty(duplicates);
    }

    // A new class has no users until the change is complete, so the quick tests don't check this.
    [Fact(Explicit = true)]
    public void Folders_named_Unused_hold_exactly_the_classes_that_nothing_uses()
    {
        var (unusedOutside, usedInside) = IdleClasses.Find(ContentFolder.Root);
        Assert.Empty(unusedOutside);
        Assert.Empty(usedInside);
    }

    const string Modifier = "public|internal|private|protected|static|abstract|sealed|partial|readonly|ref|unsafe";
    const string Kind = "class|record struct|record class|record|struct|interface|enum";

    [GeneratedRegex($@"^\s*(?:(?:{Modifier})\s+)*(?:{Kind})\s+(\w+)", RegexOptions.Multiline)]
    private static partial Regex TypeName();

    [GeneratedRegex(@"// waits for (\w+)")]
    private static partial Regex WaitsFor();
}
