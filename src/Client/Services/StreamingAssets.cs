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

    /// <summary>Reads a record from a file of the folder. One that is unreadable ends the caller's routine.</summary>
    public static T Read<T>(string name) where T : class
    {
        try
        {
            return Parse<T>(File.ReadAllText(Path.Combine(Folder, name)));
        }
        catch (Exception error) when (error is IOException or JsonException)
        {
            var line = (error as JsonException)?.LineNumber + 1 ?? 0;
            var problem = new ConfigProblem(name, (int)line, error.Message);
            Problems.Add(problem);
            throw new ConfigException(problem);
        }
    }

    /// <exception cref="JsonException">The text is no such record.</exception>
    public static T Parse<T>(string text) where T : class =>
        JsonSerializer.Deserialize<T>(text, json) ?? throw new JsonException("The file is empty.");
}
