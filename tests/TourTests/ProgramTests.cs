using System.Xml;
using System.Xml.Schema;
using Base;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace TourTests;

/// <summary>Starts the program and looks at what it says. Pictures stay in out/pictures.</summary>
public class ProgramTests
{
    static readonly string pictures = Path.Combine(ContentFolder.Root, "out", "pictures");

    static (int Status, string Output) Play(params string[] arguments) => Programs.Run(Programs.Game, arguments);

    [Fact]
    public void The_content_has_no_mistakes()
    {
        var (status, output) = Play("check");
        Assert.True(status == 0, output);
        Assert.Matches(@"\d+ templates, \d+ tables, 0 problems", output);
    }

    /// <summary>What an editor would mark in a sound template is a fault of the schema.</summary>
    [Fact]
    public void The_schema_for_editors_agrees_with_every_template()
    {
        var schema = new XmlSchemaSet();
        schema.Add(null, XmlReader.Create(new StringReader(Play("check", "--schema").Output)));
        var complaints = new List<string>();
        foreach (var file in Templates("Prefabs").Concat(Templates("Scene")))
        {
            var settings = new XmlReaderSettings { ValidationType = ValidationType.Schema, Schemas = schema };
            settings.ValidationEventHandler += (_, e) => complaints.Add($"{Path.GetFileName(file)}({e.Exception.LineNumber}): {e.Message}");
            using var reader = XmlReader.Create(file, settings);
            while (reader.Read()) { }
        }
        Assert.True(complaints.Count == 0, string.Join('\n', complaints.Take(30)));

        static IEnumerable<string> Templates(string folder) =>
            Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "Bundles", folder), "*.xml", SearchOption.AllDirectories);
    }

    [Fact]
    public void A_start_without_room_for_data_ends_with_a_sentence_for_the_player()
    {
        var file = Path.GetTempFileName();
        var (status, output) = Play("--script", file, "--realtime", "--data", Path.Combine(file, "Tumblix"));
        File.Delete(file);
        Assert.Equal(1, status);
        Assert.Contains($"Tumblix can't write to {file}", output);
        Assert.DoesNotContain("Unhandled", output);
    }

    [Fact(Explicit = true)]
    public void Every_scene_and_template_can_be_drawn()
    {
        var (status, output) = Play("show", "all", "--picture", Path.Combine(pictures, "all"));
        Assert.True(status == 0, output);
    }

    /// <summary>For each the same player logs in anew, faster than anybody could.</summary>
    [Fact(Explicit = true)]
    public void A_sheet_holds_many_short_moments()
    {
        var (status, output) = Play("show", "Trigger/410*", "--seconds", "0.1", "--picture", Path.Combine(pictures, "moments.png"));
        Assert.True(status == 0, output);
    }

    static IEnumerable<string> Scripts =>
        Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, "tests", "TourTests", "Scripts"), "*.txt")
            .Append(Path.Combine(ContentFolder.Path, "Samples", "tour.txt")).Order();

    /// <summary>Its name up to the first point: visit.1 and visit.2 are two starts of the game by the same player.</summary>
    static string TourOf(string script) => Path.GetFileName(script).Split('.')[0];

    public static TheoryData<string> Tours => [.. Scripts.Select(TourOf).Distinct()];

    [Theory(Explicit = true), MemberData(nameof(Tours))]
    public void A_person_can_play(string tour)
    {
        var data = Directory.CreateTempSubdirectory("tumblix");
        foreach (var script in Scripts.Where(script => TourOf(script) == tour))
        {
            // A tour that is named as a scene is taken there, any other in the game.
            string[] place = ContentFiles.Shipped.Find("Bundles/Scene/" + tour) != null ? ["show", tour] : [];
            string[] folders = ["--pictures", Path.Combine(pictures, tour), "--data", data.FullName];
            var (status, output) = Play([.. place, "--script", script, .. folders]);
            Assert.True(status == 0, output);
            // The console tells of links that broke, and of nothing else.
            Assert.DoesNotContain("Exception", output);
            if (tour != "outage") Assert.Equal("", output);
        }
        data.Delete(recursive: true);
    }
}
