namespace Common;

/// <summary>The version of this program.</summary>
public sealed class VersionManager
{
    const string File = Const.CONFIG_PATH + "version.txt";

    public static VersionManager Instance { get; } = new();

    public string Version { get; private set; } = "";

    public void Init() => Version = ResouceUtils.LoadText(File)?.Trim() ?? throw new ConfigException(File, 0, "The file is missing.");

    /// <summary>Whether a client and a server can play together: the first two numbers of their versions must be equal.</summary>
    public bool IsMatch(string other)
    {
        if (Version.Split('.') is not [var major, var minor, ..]) return false;
        return other.Split('.') is [var first, var second, ..] && (major, minor) == (first, second);
    }
}
