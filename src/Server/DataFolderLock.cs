namespace Server;

/// <summary>Keeps the data of a folder for one server, and tells other processes where that listens.</summary>
public sealed class DataFolderLock : IDisposable
{
    const int SharingViolation = unchecked((int)0x80070020), LockedOnLinux = 11, LockedOnMac = 35;
    const string PortFile = "server.port", AloneFile = "server.alone";

    readonly string folder;
    FileStream dataLock;

    /// <exception cref="DataInUseException">Another server uses the same data.</exception>
    public DataFolderLock(string folder)
    {
        this.folder = folder;
        Directory.CreateDirectory(folder);
        dataLock = Lock();
    }

    /// <summary>The port of the server that used some data last, so that another process can join it; 0 when there was none.</summary>
    public static int ReadPort(string folder)
    {
        var file = Path.Combine(folder, PortFile);
        if (!File.Exists(file)) return 0;
        // The next server may write it in this moment. On Windows one of both would fail if they didn't share it.
        using var reader = new StreamReader(new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return int.TryParse(reader.ReadToEnd(), out var port) ? port : 0;
    }

    /// <summary>Whether that server stood alone.</summary>
    public static bool WasDedicated(string folder) => File.Exists(Path.Combine(folder, AloneFile));

    /// <summary>Notes where the server listens, and whether it stands alone.</summary>
    public void WriteServerInfo(int port, bool standsAlone)
    {
        var alone = Path.Combine(folder, AloneFile);
        if (standsAlone) File.WriteAllText(alone, "");
        else File.Delete(alone);
        File.WriteAllText(Path.Combine(folder, PortFile), port.ToString());
    }

    /// <summary>Somebody may take the lock for one that was left behind, and delete it. Two servers would write over each other.</summary>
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
            throw new DataInUseException($"Another server, or an open game, uses the data in {folder}.", error);
        }
    }
}

/// <summary>Another server uses the same data.</summary>
public sealed class DataInUseException(string message, Exception inner) : IOException(message, inner);
