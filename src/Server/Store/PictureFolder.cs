using Common;

namespace Server;

/// <summary>
/// The files of the images that players have made, with a folder for each player. Only names in the format of <see cref="PictureName"/> are
/// used, so none can lead outside the folder.
/// </summary>
sealed class PictureFolder : IDisposable
{
    /// <summary>A file has to fit into one frame.</summary>
    const int MaxBytes = 60000;

    readonly string folder;
    readonly Action<Action> post;
    readonly bool isSynchronous;
    Task pendingWork = Task.CompletedTask;

    /// <param name="post">Runs an action on the server's loop.</param>
    /// <param name="isSynchronous">Whether to do the work inside the call, for servers with a manual clock.</param>
    public PictureFolder(string folder, Action<Action> post, bool isSynchronous)
    {
        (this.folder, this.post, this.isSynchronous) = (folder, post, isSynchronous);
        // Older versions kept all files in one folder, so move them. If this is interrupted, the next start continues.
        if (!Directory.Exists(folder)) return;
        foreach (var file in Directory.GetFiles(folder, "*.png"))
        {
            var name = Path.GetFileName(file);
            if (PictureName.IsValid(name)) File.Move(file, PreparePath(name), overwrite: true);
        }
    }

    /// <summary>
    /// Whether a file is valid and can be stored under a name. Photos are JPEG files, although their names end in ".png".
    /// </summary>
    public static bool Accepts(string name, byte[] file)
    {
        if (file.Length > MaxBytes || PictureName.GetImageType(name) is not { } type) return false;
        return PictureFile.IsValid(file, PictureFile.GetMaxSide(type));
    }

    /// <summary>Reads or changes files in the background, in order, because a disk may take longer than a step of the server.</summary>
    /// <param name="done">Called with the error, or null if there was none.</param>
    public void Enqueue(Action work, Action<Exception?> done)
    {
        if (isSynchronous) Run();
        else pendingWork = pendingWork.ContinueWith(_ => Run(), TaskScheduler.Default);

        void Run()
        {
            Exception? failure = null;
            try { work(); }
            catch (Exception error) { failure = error; }
            post(() => done(failure));
        }
    }

    public void Dispose() => pendingWork.Wait();

    public byte[]? Load(string name)
    {
        var file = GetPath(name);
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    public void Save(string name, byte[] picture)
    {
        // Write a new file first, so that the old one stays intact if the disk is full.
        var file = PreparePath(name);
        File.WriteAllBytes(file + ".new", picture);
        File.Move(file + ".new", file, overwrite: true);
    }

    public void Delete(string name)
    {
        var file = GetPath(name);
        if (File.Exists(file)) File.Delete(file);
    }

    /// <summary>Deletes all files of a player except those with the given names.</summary>
    public void DeleteUnused(int playerId, HashSet<string> namesInUse)
    {
        if (!Directory.Exists(GetFolder(playerId))) return;
        foreach (var file in Directory.GetFiles(GetFolder(playerId)))
            if (!namesInUse.Contains(Path.GetFileName(file))) File.Delete(file);
    }

    string GetFolder(int playerId) => Path.Combine(folder, $"{playerId}");
    string GetPath(string name) => Path.Combine(GetFolder(PictureName.GetOwnerId(name)!.Value), name);

    /// <summary>Returns the path for a new file, and creates its folder.</summary>
    string PreparePath(string name)
    {
        var file = GetPath(name);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        return file;
    }
}
