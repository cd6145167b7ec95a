using Common;

namespace Server;

/// <summary>The files of the pictures that players have made. Their names are those of <see cref="PictureName"/>, so none leads elsewhere.</summary>
sealed class PictureFolder(string folder)
{
    /// <summary>A file travels in one frame.</summary>
    const int MostBytes = 60000;

    /// <summary>Whether a file may be kept under a name. Photos are JPEG, though their names end like those of drawings.</summary>
    public static bool Takes(string name, byte[] file) =>
        file.Length <= MostBytes && PictureName.TypeOf(name) is { } type && PictureFile.IsSound(file, PictureFile.LongestSide(type));

    public byte[]? Load(string name) => Path.Combine(folder, name) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null;

    public void Save(string name, byte[] picture)
    {
        Directory.CreateDirectory(folder);
        // A disk that fills up leaves the old one whole.
        var file = Path.Combine(folder, name);
        File.WriteAllBytes(file + ".new", picture);
        File.Move(file + ".new", file, overwrite: true);
    }

    public void Delete(string name)
    {
        if (Path.Combine(folder, name) is var file && File.Exists(file)) File.Delete(file);
    }

    /// <summary>The names of a player's files.</summary>
    public IEnumerable<string> Of(int playerId) =>
        Directory.Exists(folder) ? Directory.GetFiles(folder, "*.png").Select(file => Path.GetFileName(file)).Where(name => PictureName.OwnerOf(name) == playerId) : [];
}
