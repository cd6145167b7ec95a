namespace Engine;

/// <summary>
/// A texture that a camera draws into. It has no pixels in memory. A content file "NAME.target" among the images sets its width and height.
/// Everything that refers to this name shares one texture, as an image or as a camera's target.
/// </summary>
public sealed class RenderTexture(int width, int height, string name = "") : Texture(width, height, name, []), IResource<RenderTexture>
{
    internal const string Extension = ".target";

    /// <summary>The framebuffer that the graphics device created for it.</summary>
    internal IDisposable? Framebuffer;

    /// <summary>Releases the GPU memory of a texture that won't be shown again.</summary>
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
            throw new InvalidDataException("the file must contain a width and a height");
        return new(CheckSize(width, height, path) / height, height, path);
    }
}
