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
        using var mutex = OpenMutex();
        try { mutex?.WaitOne(); }
        catch (AbandonedMutexException) { } // The other client has ended, and files are only replaced as a whole.
        try
        {
            if (Find(userName) is { } storedPassword) return storedPassword;
            Save(userName, password);
            return password;
        }
        finally { mutex?.ReleaseMutex(); }
    }

    /// <summary>
    /// Returns the mutex of this user's clients, or null if the folder for temporary files can't be used, which contains its file. Clients
    /// rarely start at the same moment, so the player can do without it.
    /// </summary>
    static Mutex? OpenMutex()
    {
        try { return new Mutex("Tumblix passwords", default(NamedWaitHandleOptions)); }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException) { return null; }
    }

    static void Write(string folder, string file, string password)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(folder);
        else
        {
            Directory.CreateDirectory(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        }
        var temporaryFile = $"{file}.{Path.GetRandomFileName()}";
        try
        {
            using (var writer = new StreamWriter(temporaryFile, options)) writer.Write(password);
            File.Move(temporaryFile, file, overwrite: true);
        }
        finally { File.Delete(temporaryFile); }
    }

    static string GetFilePath(string folder, string userName) => Path.Combine(folder, Uri.EscapeDataString(userName) + FileExtension);
    static string GetUserName(string file) => Uri.UnescapeDataString(Path.GetFileName(file)[..^FileExtension.Length]);
}
