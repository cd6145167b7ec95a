namespace Client;

/// <summary>
/// Stores the passwords of this machine's accounts so that only the user can read them. Each account has its own file, so that two running
/// clients don't overwrite each other's passwords.
/// </summary>
public static class PasswordStore
{
    const string FileExtension = ".password";

    static readonly Dictionary<string, string> memoryPasswords = [];

    /// <summary>The folder of the password files. If null, passwords are only kept in memory.</summary>
    public static string? Folder { get; set; }

    /// <summary>The accounts that have a stored password.</summary>
    public static IEnumerable<string> UserNames =>
        Directory.Exists(Folder) ? Directory.EnumerateFiles(Folder, "*" + FileExtension).Select(GetUserName) : memoryPasswords.Keys;

    /// <returns>The password, or null if there is none or the file is empty.</returns>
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
        else Write(Folder, GetFilePath(Folder, userName), password);
    }

    /// <summary>Stores the password of a new account, unless another client that started at the same moment has already done so.</summary>
    /// <returns>The stored password.</returns>
    public static string GetOrAdd(string userName, string password)
    {
        using var fileLock = Folder == null ? null : Lock(Folder);
        if (Find(userName) is { } storedPassword) return storedPassword;
        Save(userName, password);
        return password;
    }

    /// <summary>
    /// Waits until no other client has the lock. This is a file, because a named mutex needs a temporary folder that can be written to, and
    /// on Linux isn't shared by two terminals.
    /// </summary>
    static FileStream Lock(string folder)
    {
        const int MaxAttempts = 1000, PauseMilliseconds = 5;
        CreateFolder(folder);
        for (var attempt = 1; ; attempt++)
            try
            {
                return new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            }
            catch (IOException) when (attempt < MaxAttempts)
            {
                Thread.Sleep(PauseMilliseconds);
            }
    }

    static void Write(string folder, string file, string password)
    {
        CreateFolder(folder);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var temporaryFile = $"{file}.{Path.GetRandomFileName()}";
        try
        {
            using (var writer = new StreamWriter(temporaryFile, options)) writer.Write(password);
            File.Move(temporaryFile, file, overwrite: true);
        }
        finally { File.Delete(temporaryFile); }
    }

    static void CreateFolder(string folder)
    {
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    static string GetFilePath(string folder, string userName) => Path.Combine(folder, Uri.EscapeDataString(userName) + FileExtension);
    static string GetUserName(string file) => Uri.UnescapeDataString(Path.GetFileName(file)[..^FileExtension.Length]);
}
