using System.Text.Json;

namespace Engine;

/// <summary>
/// What a folder of pictures says about them in its file "sprites.json": natural sizes, the edges that keep their size, and how
/// far shadows reach out. Pictures without an entry are plain and twice as fine as they are shown.
/// </summary>
sealed class Atlas : IResource<Atlas>
{
    const float DotsPerUnit = 2;

    readonly Dictionary<string, (Edges Slices, Edges Overhang, float Width)> entries = [];

    static string IResource<Atlas>.Folder => "Image";
    static Atlas IResource<Atlas>.Load(string path) => new(Resources.Files.ReadText(path));

    static readonly Atlas plain = new(null);

    public static Atlas Of(string folder) => Resources.Find<Atlas>(folder + "/sprites") ?? plain;

    Atlas(string? text)
    {
        if (text == null) return;
        using var json = JsonDocument.Parse(text);
        foreach (var entry in json.RootElement.EnumerateObject())
        {
            var width = entry.Value.TryGetProperty("size", out var size) ? size[0].GetSingle() : 0;
            entries[entry.Name] = (Edges(entry.Value, "slice"), Edges(entry.Value, "overhang"), width);
        }

        static Edges Edges(JsonElement entry, string name) => entry.TryGetProperty(name, out var edges)
            ? new(Side(edges, "left"), Side(edges, "top"), Side(edges, "right"), Side(edges, "bottom"))
            : default;
        static float Side(JsonElement edges, string name) => edges.TryGetProperty(name, out var side) ? side.GetSingle() : 0;
    }

    public Sprite Sprite(string name, Texture texture)
    {
        if (!entries.TryGetValue(name, out var entry)) return new(texture, null, DotsPerUnit) { Name = name };
        return new(texture, null, entry.Width > 0 ? texture.Width / entry.Width : DotsPerUnit)
        {
            Name = name, Slices = entry.Slices, Overhang = entry.Overhang,
        };
    }
}
