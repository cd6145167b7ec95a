namespace Server;

/// <summary>Reserves a data folder for one server, and tells other processes which port that server uses.</summary>
public sealed class DataFolderLock : IDisposable
{
    const int SharingViolation = unchecked((int)0x80070020), LockedOnLinux = 11, LockedOnMac = 35;
    const string PortFile = "server.port", DedicatedFile = "server.alone";

    readonly string folder;
    FileStream dataLock;

    /// <exception cref="DataInUseException">Another server uses the same data.</exception>
    /// <exception cref="IOException">The folder can't be written to.</exception>
    public DataFolderLock(string folder)
    {
        this.folder = folder;
        try
        {
            Directory.CreateDirectory(folder);
            dataLock = Lock();
        }
        catch (Exception error) when (error is UnauthorizedAccessException or IOException and not DataInUseException)
        {
            const string advice = "Allow this user to write there, or choose another folder with --data.";
            throw new IOException($"The server can't write to {folder}. {advice} ({error.Message})", error);
        }
    }

    /// <summary>
    /// Returns the port of the server that last used a folder, so that another process can connect to it, or 0 if there was none.
    /// </summary>
    public static int ReadPort(string folder)
    {
        var file = Path.Combine(folder, PortFile);
        if (!File.Exists(file)) return 0;
        // Share the file, because another server may be writing it at this moment. Otherwise one of the two would fail on Windows.
        using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return int.TryParse(reader.ReadToEnd(), out var port) ? port : 0;
    }

    /// <summary>Whether the server that last used a folder was a dedicated one.</summary>
    public static bool WasDedicated(string folder) => File.Exists(Path.Combine(folder, DedicatedFile));

    public void WriteServerInfo(int port, bool isDedicated)
    {
        var dedicatedFile = Path.Combine(folder, DedicatedFile);
        if (isDedicated) File.WriteAllText(dedicatedFile, "");
        else File.Delete(dedicatedFile);
        File.WriteAllText(Path.Combine(folder, PortFile), port.ToString());
    }

    /// <summary>
    /// Creates the lock file again if somebody has deleted it, perhaps taking it for a leftover. Without it, two servers could
    /// overwrite each other's data.
    /// </summary>
    public void Renew()
    {
        if (File.Exists(dataLock.Name) || !Directory.Exists(folder)) return;
        dataLock.Dispose();
        dataLock = Lock();
    }

    public void Dispose() => dataLock.Dispose();

    FileStream Lock()
    {
        try
        {
            return new FileStream(Path.Combine(folder, "server.lock"), FileMode.Create, FileAccess.Write, FileShare.None);
        }
        catch (IOException error) when (error.HResult is SharingViolation or LockedOnLinux or LockedOnMac)
        {
            throw new DataInUseException(
                $"Another server or an open game is using the data in {folder}. Close it, or choose another folder with --data.", error);
        }
    }
}

/// <summary>Thrown if another server uses the same data.</summary>
public sealed class DataInUseException(string message, Exception inner) : IOException(message, inner);
