using Common;

namespace Server;

/// <summary>
/// The files of the pictures that players have made, a folder for each player. Their names are those of <see cref="PictureName"/>, so none
/// leads elsewhere.
/// </summary>
sealed class PictureFolder : IDisposable
{
    /// <summary>A file travels in one frame.</summary>
    const int MaxBytes = 60000;

    readonly string folder;
    readonly Action<Action> post;
    readonly bool isSynchronous;
    Task changes = Task.CompletedTask;

    /// <param name="post">Takes the answers back to the server's loop.</param>
    /// <param name="atOnce">Does the work inside the call, for a server whose clock is turned by hand.</param>
    public PictureFolder(string folder, Action<Action> post, bool atOnce)
    {
        (this.folder, this.post, this.isSynchronous) = (folder, post, atOnce);
        // They lay side by side once. Whoever is interrupted here goes on at the next start.
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.GetFiles(folder, "*.png"))
        {
            var name = Path.GetFileName(file);
            if (PictureName.IsValid(name)) File.Move(file, Place(name), overwrite: true);
        }
    }

    /// <summary>Whether a file may be kept under a name. Photos are JPEG, though their names end like those of drawings.</summary>
    public static bool Takes(string name, byte[] file)
    {
        if (file.Length > MaxBytes || PictureName.TypeOf(name) is not { } type) return false;
        return PictureFile.IsValid(file, PictureFile.LongestSide(type));
    }

    /// <summary>Changes files beside the server's loop, one change after the other: a disk may take longer than a step.</summary>
    /// <param name="done">Learns what has gone wrong.</param>
    public void EnqueueChange(Action change, Action<Exception?> done)
    {
        if (isSynchronous) Work();
        else changes = changes.ContinueWith(_ => Work(), TaskScheduler.Default);

        void Work()
        {
            Exception? failure = null;
            try { change(); }
            catch (Exception error) { failure = error; }
            post(() => done(failure));
        }
    }

    public void Dispose() => changes.Wait();

    public byte[]? Load(string name)
    {
        var file = PathOf(name);
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    public void Save(string name, byte[] picture)
    {
        // A disk that fills up leaves the old one whole.
        var file = Place(name);
        File.WriteAllBytes(file + ".new", picture);
        File.Move(file + ".new", file, overwrite: true);
    }

    public void Delete(string name)
    {
        var file = PathOf(name);
        if (File.Exists(file)) File.Delete(file);
    }

    /// <summary>Deletes the files of a player that nothing names any more, or never did.</summary>
    public void Tidy(int playerId, HashSet<string> named)
    {
        if (!Directory.Exists(FolderOf(playerId))) return;
        foreach (var file in Directory.GetFiles(FolderOf(playerId)))
            if (!named.Contains(Path.GetFileName(file))) File.Delete(file);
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
