namespace Client;

/// <summary>
/// Keeps the passwords of this machine's accounts where only its user can read them: a file for each, so that two windows don't undo each
/// other's.
/// </summary>
public static class ProtectedStorage
{
    const string Ending = ".password";

    static readonly Dictionary<string, string> unkept = [];

    /// <summary>Where the passwords are kept; none keeps them only as long as the program runs.</summary>
    public static string? Folder { get; set; }

    /// <summary>Whose passwords are kept.</summary>
    public static IEnumerable<string> UserNames =>
        Directory.Exists(Folder) ? Directory.EnumerateFiles(Folder, "*" + Ending).Select(UserNameOf) : unkept.Keys;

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
        if (Folder == null) unkept[userName] = password;
        else Write(Folder, FileOf(Folder, userName), password, overwrite: true);
    }

    /// <summary>Keeps the password of a new account, unless another window that has begun in the same moment was quicker.</summary>
    /// <returns>The one that is kept.</returns>
    public static string KeepFirst(string userName, string password)
    {
        if (Folder == null) return unkept[userName] = password;
        var file = FileOf(Folder, userName);
        try
        {
            // One that has lost what was in it is there, too.
            Write(Folder, file, password, overwrite: File.Exists(file) && Find(userName) == null);
        }
        catch (IOException) when (Find(userName) != null) { }
        return Find(userName)!;
    }

    static void Write(string folder, string file, string password, bool overwrite)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else
        {
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        var made = $"{file}.{Path.GetRandomFileName()}";
        try
        {
            using (var writer = new StreamWriter(made, options)) writer.Write(password);
            File.Move(made, file, overwrite);
        }
        finally { File.Delete(made); }
    }

    static string FileOf(string folder, string userName) => Path.Combine(folder, Uri.EscapeDataString(userName) + Ending);
    static string UserNameOf(string file) => Uri.UnescapeDataString(Path.GetFileName(file)[..^Ending.Length]);
}
