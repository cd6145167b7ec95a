using System.Collections;
using System.Text.Json;
using Base;
using Common;

namespace Client;

/// <summary>Files that ship beside the game's bundles and can be changed for each installation.</summary>
public static class StreamingAssets
{
    static readonly JsonSerializerOptions json = new() { AllowTrailingCommas = true, ReadCommentHandling = JsonCommentHandling.Skip };

    public static string Folder { get; set; } = Path.Combine(ContentFolder.Path, "StreamingAssets");

    /// <summary>What was wrong with the files that were read, until the start of the game has told the player.</summary>
    public static List<ConfigProblem> Problems { get; } = [];

    /// <summary>Reads a record, from a file of the folder or from a web address. Something unreadable ends the caller's routine.</summary>
    public static IEnumerator Read<T>(string name, Action<T> take) where T : class
    {
        string? text = null;
        if (name.Contains("://"))
        {
            using var web = new MyWWW(name);
            yield return web.WaitForLoaded();
            text = web.text;
        }
        Take(name, text, take);
    }

    static void Take<T>(string name, string? text, Action<T> take) where T : class
    {
        try
        {
            take(JsonSerializer.Deserialize<T>(text ?? File.ReadAllText(Path.Combine(Folder, name)), json) ?? throw new JsonException("The file is empty."));
        }
        catch (Exception error) when (error is IOException or JsonException)
        {
            var problem = new ConfigProblem(name, (int)((error as JsonException)?.LineNumber + 1 ?? 0), error.Message);
            Problems.Add(problem);
            throw new ConfigException(problem);
        }
    }
}
