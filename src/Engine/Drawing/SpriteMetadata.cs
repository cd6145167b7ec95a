using System.Text.Json;

namespace Engine;

/// <summary>
/// The settings for the images of a folder, from its file "sprites.json": natural sizes, the edges that keep their size, and how far
/// shadows extend. Images without an entry have no such edges and are shown at half their size in pixels.
/// </summary>
sealed class SpriteMetadata : IResource<SpriteMetadata>
{
    const float DefaultPixelsPerUnit = 2;

    readonly Dictionary<string, (EdgeWidths Slices, EdgeWidths Overhang, float Width)> entries = [];

    static string IResource<SpriteMetadata>.Folder => "Image";
    static SpriteMetadata IResource<SpriteMetadata>.Load(string path) => new(Resources.Files.ReadText(path));

    static readonly SpriteMetadata empty = new(null);

    public static SpriteMetadata ForFolder(string folder) => Resources.Find<SpriteMetadata>(folder + "/sprites") ?? empty;

    SpriteMetadata(string? text)
    {
        if (text == null) return;
        using var json = JsonDocument.Parse(text);
        foreach (var entry in json.RootElement.EnumerateObject())
        {
            var width = entry.Value.TryGetProperty("size", out var size) ? size[0].GetSingle() : 0;
            entries[entry.Name] = (ReadEdges(entry.Value, "slice"), ReadEdges(entry.Value, "overhang"), width);
        }

        static EdgeWidths ReadEdges(JsonElement entry, string name) => entry.TryGetProperty(name, out var edges)
            ? new(ReadSide(edges, "left"), ReadSide(edges, "top"), ReadSide(edges, "right"), ReadSide(edges, "bottom"))
            : default;
        static float ReadSide(JsonElement edges, string name) => edges.TryGetProperty(name, out var side) ? side.GetSingle() : 0;
    }

    public Sprite CreateSprite(string name, Texture texture)
    {
        if (!entries.TryGetValue(name, out var entry)) return new(texture, null, DefaultPixelsPerUnit) { Name = name };
        return new(texture, null, entry.Width > 0 ? texture.Width / entry.Width : DefaultPixelsPerUnit)
        {
            Name = name, Slices = entry.Slices, Overhang = entry.Overhang,
        };
    }
}
