using System.Xml;
using System.Xml.Schema;
using Base;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace TourTests;

/// <summary>Runs the program and checks its output. Screenshots stay in out/pictures.</summary>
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

    /// <summary>An error that an editor would show in a correct template is a fault of the schema.</summary>
    [Fact]
    public void The_schema_for_editors_accepts_every_template()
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
    public void Starting_without_a_writable_data_folder_ends_with_a_clear_message()
    {
        var file = Path.GetTempFileName();
        var (status, output) = Play("--script", file, "--realtime", "--data", Path.Combine(file, "Tumblix"));
        File.Delete(file);
        Assert.Equal(1, status);
        Assert.Contains($"Tumblix can't write to {file}", output);
        Assert.DoesNotContain("Unhandled", output);
    }

    [Fact]
    public void A_broken_server_of_its_own_ends_the_game_with_the_reason()
    {
        var data = Directory.CreateTempSubdirectory("tumblix");
        var database = data.CreateSubdirectory(Path.Combine("server", "server.db")).FullName;
        var (status, output) = Play("--script", Path.Combine(data.FullName, "none.txt"), "--realtime", "--data", data.FullName);
        data.Delete(recursive: true);
        Assert.Equal(1, status);
        Assert.Contains($"Tumblix can't start its own server.\n{database} can't be opened", output.ReplaceLineEndings("\n"));
    }

    [Theory]
    [InlineData("srve", "There is no command srve. Did you mean serve? Run ./play help for a list.")]
    [InlineData("serve --adress 0.0.0.0", "There is no option --adress. Did you mean --address? Run ./play help for a list.")]
    [InlineData("serve --port=80", "Write a space after --port instead of an equals sign: --port 80")]
    [InlineData("show duel --with=Weapon=301", "Write a space after --with instead of an equals sign: --with Weapon=301")]
    [InlineData("serve --verbose=true", "--verbose can't have a value.")]
    [InlineData("serve --master anna", "serve has no option --master. Did you mean --masters? Run ./play help for a list.")]
    [InlineData("serve --masters anna, ben", "serve can't use \"ben\". If it belongs to the value before it, put both in quotes.")]
    [InlineData("--sound FILE", "--sound needs --script FILE or --picture FILE.")]
    [InlineData("--sound FILE show duel", "--sound needs --script FILE or --picture FILE.")]
    [InlineData("show duel --picture FILE --every 0.2", "--every needs --frames NUMBER.")]
    [InlineData("--picture FILE", "--picture needs the command show NAME.")]
    public void A_mistake_on_the_command_line_is_explained(string arguments, string message)
    {
        var file = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());
        var (status, output) = Play(arguments.Replace("FILE", file).Split(' '));
        Assert.Equal((2, message), (status, output.Trim()));
        Assert.False(File.Exists(file));
    }

    [Fact(Explicit = true)]
    public void Every_scene_and_template_can_be_drawn()
    {
        var (status, output) = Play("show", "all", "--picture", Path.Combine(pictures, "all"));
        Assert.True(status == 0, output);
    }

    /// <summary>The same player logs in again for each image, faster than anybody could.</summary>
    [Fact(Explicit = true)]
    public void An_image_can_show_many_short_moments()
    {
        var (status, output) = Play("show", "Trigger/410*", "--seconds", "0.1", "--picture", Path.Combine(pictures, "moments.png"));
        Assert.True(status == 0, output);
    }

    static IEnumerable<string> Scripts =>
        Directory.EnumerateFiles(Path.Combine(ContentFolder.Root, "tests", "TourTests", "Scripts"), "*.txt")
            .Append(Path.Combine(ContentFolder.Path, "Samples", "tour.txt")).Order();

    /// <summary>The script's name up to the first dot: visit.1 and visit.2 are two starts of the game by the same player.</summary>
    static string TourOf(string script) => Path.GetFileName(script).Split('.')[0];

    public static TheoryData<string> Tours => [.. Scripts.Select(TourOf).Distinct()];

    [Theory(Explicit = true), MemberData(nameof(Tours))]
    public void A_tour_can_be_played(string tour)
    {
        var data = Directory.CreateTempSubdirectory("tumblix");
        foreach (var script in Scripts.Where(script => TourOf(script) == tour))
        {
            // A tour with the name of a scene runs in that scene, any other in the game.
            string[] command = ContentFiles.Shipped.Find("Bundles/Scene/" + tour) != null ? ["show", tour] : [];
            string[] folders = ["--pictures", Path.Combine(pictures, tour), "--data", data.FullName];
            var (status, output) = Play([.. command, "--script", script, .. folders]);
            Assert.True(status == 0, output);
            // Only the tour "outage" may write to the console, and only about lost connections.
            Assert.DoesNotContain("Exception", output);
            if (tour != "outage") Assert.Equal("", output);
        }
        data.Delete(recursive: true);
    }
}
