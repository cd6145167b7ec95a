using System.Text.Json;

namespace Client;

/// <summary>Keeps the passwords of this machine's accounts in a file that only its user can read.</summary>
public static class ProtectedStorage
{
    static Dictionary<string, string>? passwords;

    /// <summary>Where the passwords are kept; none keeps them only as long as the program runs.</summary>
    public static string? File
    {
        get;
        set => (field, passwords) = (value, null);
    }

    public static string? Find(string userName) => Load().GetValueOrDefault(userName);

    public static void Keep(string userName, string password)
    {
        if (Load().GetValueOrDefault(userName) == password) return;
        Load()[userName] = password;
        if (File == null) return;
        if (Path.GetDirectoryName(File) is { Length: > 0 } folder) Directory.CreateDirectory(folder);
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using (var stream = new FileStream(File + ".new", options)) JsonSerializer.Serialize(stream, passwords);
        System.IO.File.Move(File + ".new", File, overwrite: true);
    }

    static Dictionary<string, string> Load() => passwords ??=
        File != null && System.IO.File.Exists(File) ? JsonSerializer.Deserialize<Dictionary<string, string>>(System.IO.File.ReadAllText(File))! : [];
}
