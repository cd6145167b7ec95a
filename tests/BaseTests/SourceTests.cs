using System.Text.RegularExpressions;
using Base;
using Tools;

namespace BaseTests;

/// <summary>Rules that the source keeps and the compiler can't check.</summary>
public partial class SourceTests
{
    static readonly (string File, string Text)[] sources =
        [.. Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, "src"), "*.cs", SearchOption.AllDirectories)
            .Select(file => (Path.GetRelativePath(ContentFolder.Root, file), File.ReadAllText(file)))];

    [Fact]
    public void Comments_wait_only_for_classes_that_do_not_exist_yet()
    {
        var classes = sources.SelectMany(s => TypeName().Matches(s.Text)).Select(m => m.Groups[1].Value).ToHashSet();
        var late = sources.SelectMany(s => WaitsFor().Matches(s.Text)
            .Where(m => classes.Contains(m.Groups[1].Value))
            .Select(m => $"{s.File}: {m.Value}"));
        Assert.Empty(late);
    }

    [Fact]
    public void No_two_files_share_a_name()
    {
        var written = sources.Where(source => !source.File.Contains("/obj/"));
        var shared = written.CountBy(source => Path.GetFileName(source.File)).Where(name => name.Value > 1);
        Assert.Empty(shared);
    }

    [Fact]
    public void Classes_that_nothing_uses_lie_in_folders_named_spare_and_those_in_use_do_not()
    {
        var (idle, inUse) = IdleClasses.Find(ContentFolder.Root);
        Assert.Empty(idle);
        Assert.Empty(inUse);
    }

    const string Modifier = "public|internal|private|protected|static|abstract|sealed|partial|readonly|ref|unsafe";
    const string Kind = "class|record struct|record class|record|struct|interface|enum";

    [GeneratedRegex($@"^\s*(?:(?:{Modifier})\s+)*(?:{Kind})\s+(\w+)", RegexOptions.Multiline)]
    private static partial Regex TypeName();

    [GeneratedRegex(@"// waits for (\w+)")]
    private static partial Regex WaitsFor();
}
