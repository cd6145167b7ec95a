using System.Text.Json;
using Base;
using Common;

namespace Client;

/// <summary>Configuration files outside of the bundles, which can be edited for each installation.</summary>
public static class StreamingAssets
{
    static readonly JsonSerializerOptions json = new() { AllowTrailingCommas = true, ReadCommentHandling = JsonCommentHandling.Skip };

    public static string Folder { get; set; } = Path.Combine(ContentFolder.Path, "StreamingAssets");

    /// <summary>Errors in the files that were read, until they have been shown to the player at startup.</summary>
    public static List<ConfigProblem> Problems { get; } = [];

    /// <summary>Reads a record from a file in the folder.</summary>
    /// <exception cref="ConfigException">The file can't be read. The error has been added to <see cref="Problems"/>.</exception>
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

    /// <exception cref="JsonException">The text isn't valid JSON for the record.</exception>
    public static T Parse<T>(string text) where T : class =>
        JsonSerializer.Deserialize<T>(text, json) ?? throw new JsonException("The file is empty.");
}
