namespace Client;

/// <summary>
/// Keeps the passwords of this machine's accounts where only its user can read them: a file for each, so that two windows don't undo each
/// other's.
/// </summary>
public static class PasswordStore
{
    const string FileExtension = ".password";

    static readonly Dictionary<string, string> memoryPasswords = [];

    /// <summary>Where the passwords are kept; none keeps them only as long as the program runs.</summary>
    public static string? Folder { get; set; }

    /// <summary>Whose passwords are kept.</summary>
    public static IEnumerable<string> UserNames =>
        Directory.Exists(Folder) ? Directory.EnumerateFiles(Folder, "*" + FileExtension).Select(GetUserName) : memoryPasswords.Keys;

    /// <returns>None also for a file that has lost what was in it.</returns>
    public static string? Find(string userName)
    {
        if (Folder == null) return memoryPasswords.GetValueOrDefault(userName);
        var file = GetFilePath(Folder, userName);
        if (!File.Exists(file)) return null;
        var password = File.ReadAllText(file);
        return password == "" ? null : password;
    }

    public static void Save(string userName, string password)
    {
        if (Find(userName) == password) return;
        if (Folder == null) memoryPasswords[userName] = password;
        else Write(Folder, GetFilePath(Folder, userName), password, overwrite: true);
    }

    /// <summary>Keeps the password of a new account, unless another window that has begun in the same moment was quicker.</summary>
    /// <returns>The one that is kept.</returns>
    public static string GetOrAdd(string userName, string password)
    {
        if (Folder == null) return memoryPasswords[userName] = password;
        var file = GetFilePath(Folder, userName);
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

    static string GetFilePath(string folder, string userName) => Path.Combine(folder, Uri.EscapeDataString(userName) + FileExtension);
    static string GetUserName(string file) => Uri.UnescapeDataString(Path.GetFileName(file)[..^FileExtension.Length]);
}
