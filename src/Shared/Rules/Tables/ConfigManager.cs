namespace Common;

/// <summary>
/// A part of the game's configuration. The first call of <see cref="Init"/> loads its files, on any thread. After that, the data doesn't
/// change.
/// </summary>
public abstract class ConfigManager
{
    readonly Lock loadLock = new();
    ConfigException? failure;
    bool loaded;

    /// <summary>Loads the files when it is called for the first time.</summary>
    /// <exception cref="ConfigException">Files are missing or invalid. All valid parts have been loaded.</exception>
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

    /// <summary>Loads the files. Invalid rows are left out, and all of them are reported in one exception at the end.</summary>
    protected abstract void Load();
}
