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

    internal abstract void Load(ConfigFiles files);
}
