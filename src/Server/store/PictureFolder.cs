using Common;

namespace Server;

/// <summary>The files of the pictures that players have made, a folder for each player. Their names are those of <see cref="PictureName"/>, so none leads elsewhere.</summary>
sealed class PictureFolder
{
    /// <summary>A file travels in one frame.</summary>
    const int MostBytes = 60000;

    readonly string folder;

    public PictureFolder(string folder)
    {
        this.folder = folder;
        // They lay side by side once. Whoever is interrupted here goes on at the next start.
        if (Directory.Exists(folder))
            foreach (var file in Directory.GetFiles(folder, "*.png"))
                if (PictureName.IsValid(Path.GetFileName(file))) File.Move(file, Place(Path.GetFileName(file)), overwrite: true);
    }

    /// <summary>Whether a file may be kept under a name. Photos are JPEG, though their names end like those of drawings.</summary>
    public static bool Takes(string name, byte[] file) =>
        file.Length <= MostBytes && PictureName.TypeOf(name) is { } type && PictureFile.IsSound(file, PictureFile.LongestSide(type));

    public byte[]? Load(string name) => PathOf(name) is var file && File.Exists(file) ? File.ReadAllBytes(file) : null;

    public void Save(string name, byte[] picture)
    {
        // A disk that fills up leaves the old one whole.
        var file = Place(name);
        File.WriteAllBytes(file + ".new", picture);
        File.Move(file + ".new", file, overwrite: true);
    }

    public void Delete(string name)
    {
        if (PathOf(name) is var file && File.Exists(file)) File.Delete(file);
    }

    /// <summary>Deletes the files of a player that nothing names any more, or never did.</summary>
    public void Tidy(int playerId, Predicate<string> isNamed)
    {
        if (!Directory.Exists(FolderOf(playerId))) return;
        foreach (var file in Directory.GetFiles(FolderOf(playerId)))
            if (!isNamed(Path.GetFileName(file))) File.Delete(file);
    }

    string FolderOf(int playerId) => Path.Combine(folder, $"{playerId}");
    string PathOf(string name) => Path.Combine(FolderOf(PictureName.OwnerOf(name)!.Value), name);

    /// <summary>Where a new file belongs, in a folder that is there.</summary>
    string Place(string name)
    {
        var file = PathOf(name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }
}
