namespace Common;

/// <summary>Configuration that is filled once and then only read, on every thread.</summary>
public abstract class Catalogue
{
    readonly Lock loading = new();
    bool loaded;

    /// <summary>Reads the files; later calls do nothing. Files with mistakes are logged and left out.</summary>
    /// <exception cref="ConfigException">The list of the files is missing.</exception>
    public void Init()
    {
        lock (loading)
        {
            if (loaded) return;
            var files = new ConfigFiles(strict: false);
            Load(files);
            foreach (var problem in files.Problems) LogUtils.Error(problem);
            loaded = true;
        }
    }

    /// <summary>
    /// Begins to read all catalogues beside whatever else has to start. <see cref="Init"/> then only waits for the rest.
    /// </summary>
    public static void Preload()
    {
        var host = Host.Current;
        foreach (var catalogue in new Catalogue[] { GameEntityManager.Instance, GameManager.Instance, GridTerrainManager.Instance })
            new Thread(() =>
            {
                Host.Current = host;
                try { catalogue.Init(); }
                catch (ConfigException) { } // whoever needs the catalogue calls Init and learns it
            }) { IsBackground = true }.Start();
    }

    internal abstract void Load(ConfigFiles files);
}
