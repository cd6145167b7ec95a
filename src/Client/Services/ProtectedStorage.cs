namespace Client;

/// <summary>
/// Keeps the passwords of this machine's accounts where only its user can read them: a file for each, so that two windows don't undo each
/// other's.
/// </summary>
public static class ProtectedStorage
{
    static readonly Dictionary<string, string> unkept = [];

    /// <summary>Where the passwords are kept; none keeps them only as long as the program runs.</summary>
    public static string? Folder { get; set; }

    /// <returns>None also for a file that has lost what was in it.</returns>
    public static string? Find(string userName)
    {
        if (Folder == null) return unkept.GetValueOrDefault(userName);
        var file = FileOf(Folder, userName);
        if (!File.Exists(file)) return null;
        var password = File.ReadAllText(file);
        return password == "" ? null : password;
    }

    public static void Keep(string userName, string password)
    {
        if (Find(userName) == password) return;
        if (Folder == null)
        {
            unkept[userName] = password;
            return;
        }
        var file = FileOf(Folder, userName);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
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
