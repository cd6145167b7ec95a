namespace Engine;

/// <summary>
/// A picture that a camera draws into; the dots in memory stay empty. Content names one by a file "NAME.target" among the images,
/// which holds width and height; all who name it share it, as a picture or as a target.
/// </summary>
public sealed class RenderTexture(int width, int height, string name = "") : Texture(width, height, name, []), IResource<RenderTexture>
{
    internal const string Extension = ".target";

    /// <summary>What the graphics card has round it.</summary>
    internal IDisposable? Framebuffer;

    /// <summary>For whoever knows that nobody will look at it again.</summary>
    public void Release()
    {
        Framebuffer?.Dispose();
        Framebuffer = null;
        ReleaseGpuCopy();
    }

    static string IResource<RenderTexture>.Folder => "Image";

    static RenderTexture? IResource<RenderTexture>.Load(string path)
    {
        if (Resources.Files.Find(path) is not { } file || !file.EndsWith(Extension, StringComparison.Ordinal)) return null;
        var size = File.ReadAllText(file).Split(' ', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        if (size.Length != 2 || !int.TryParse(size[0], out var width) || !int.TryParse(size[1], out var height))
            throw new InvalidDataException("it must hold width and height");
        return new(CheckSize(width, height, path) / height, height, path);
    }
}
