namespace Common;

/// <summary>
/// A part of the game's configuration. Whoever needs it first has its files read, on any thread; from then on it is
/// only read.
/// </summary>
public abstract class ConfigManager
{
    readonly Lock loadLock = new();
    ConfigException? failure;
    bool loaded;

    /// <summary>Reads the files, the first time that it is called.</summary>
    /// <exception cref="ConfigException">Files are missing or hold something wrong; all that is right has been read.</exception>
    public void Init()
    {
        lock (loadLock)
        {
            if (!loaded)
            {
                try { Load(); }
                catch (ConfigException e) { failure = e; }
                loaded = true;
            }
            if (failure != null) throw new ConfigException(failure.Problems);
        }
    }

    /// <summary>Reads the files into this manager. Bad rows are left out and thrown together at the end.</summary>
    protected abstract void Load();
}
