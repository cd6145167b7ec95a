using System.Collections;
using System.Text.Json;
using Base;

namespace Client;

/// <summary>Files that ship beside the game's bundles and can be changed for each installation.</summary>
public static class StreamingAssets
{
    static readonly JsonSerializerOptions json = new() { AllowTrailingCommas = true, ReadCommentHandling = JsonCommentHandling.Skip };

    public static string Folder { get; set; } = Path.Combine(ContentFolder.Path, "StreamingAssets");

    /// <summary>Reads a record, from a file of the folder or from a web address. Something unreadable ends the caller's routine.</summary>
    public static IEnumerator Read<T>(string name, Action<T> take) where T : class
    {
        string text;
        if (name.Contains("://"))
        {
            using var web = new MyWWW(name);
            yield return web.WaitForLoaded();
            text = web.text;
        }
        else text = File.ReadAllText(Path.Combine(Folder, name));
        take(JsonSerializer.Deserialize<T>(text, json) ?? throw new JsonException($"{name} is empty."));
    }
}
