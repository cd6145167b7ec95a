namespace Common;

/// <summary>
/// Base class for catalogues of configuration records. Invalid files are logged and skipped; only a missing file list is an error.
/// </summary>
public abstract class Catalogue : ConfigManager
{
    /// <summary>
    /// Starts loading the entity, mode and terrain catalogues in the background while the rest of the program starts. A later call of Init
    /// only waits until its catalogue is loaded.
    /// </summary>
    public static void Preload()
    {
        var host = Host.Current;
        foreach (var catalogue in new Catalogue[] { GameEntityManager.Instance, GameManager.Instance, GridTerrainManager.Instance })
            new Thread(() =>
            {
                Host.Current = host;
                try { catalogue.Init(); }
                catch (ConfigException) { } // thrown again by the next call of Init
            }) { IsBackground = true }.Start();
    }

    protected sealed override void Load()
    {
        var files = new ConfigFiles(strict: false);
        Load(files);
        foreach (var problem in files.Problems.Distinct()) LogUtils.Error(problem);
    }

    internal abstract void Load(ConfigFiles files);

    /// <summary>
    /// Returns the part of a file name before the first underscore, such as "Weapon" for "Weapon_301.json", or "" if there is none.
    /// </summary>
    protected static string GetPrefix(string name) => name[..Math.Max(0, name.IndexOf('_'))];
}
