namespace Client;

/// <summary>Keeps the passwords of this machine's accounts where only its user can read them: a file for each, so that two windows don't undo each other's.</summary>
public static class ProtectedStorage
{
    static readonly Dictionary<string, string> unkept = [];

    /// <summary>Where the passwords are kept; none keeps them only as long as the program runs.</summary>
    public static string? Folder { get; set; }

    /// <returns>None also for a file that has lost what was in it.</returns>
    public static string? Find(string userName) =>
        Folder == null ? unkept.GetValueOrDefault(userName)
        : File.Exists(FileOf(Folder, userName)) && File.ReadAllText(FileOf(Folder, userName)) is { Length: > 0 } password ? password
        : null;

    public static void Keep(string userName, string password)
    {
        if (Find(userName) == password) return;
        if (Folder == null)
        {
            unkept[userName] = password;
            return;
        }
        var (file, options) = (FileOf(Folder, userName), new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write });
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(Folder);
        else
        {
            Directory.CreateDirectory(Folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        using (var writer = new StreamWriter(file + ".new", options)) writer.Write(password);
        File.Move(file + ".new", file, overwrite: true);
    }

    static string FileOf(string folder, string userName) => Path.Combine(folder, Uri.EscapeDataString(userName) + ".password");
}
