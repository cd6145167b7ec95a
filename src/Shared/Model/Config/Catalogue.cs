namespace Common;

/// <summary>Configuration in many files: those with mistakes are logged and left out, and only a missing list is an error.</summary>
public abstract class Catalogue : ConfigManager
{
    /// <summary>
    /// Begins to read all catalogues beside whatever else has to start. Their Init then only waits for the rest.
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

    protected sealed override void Load()
    {
        var files = new ConfigFiles(strict: false);
        Load(files);
        foreach (var problem in files.Problems.Distinct()) LogUtils.Error(problem);
    }

    internal abstract void Load(ConfigFiles files);

    /// <summary>
    /// The kind of thing with which the name of a file begins: "Weapon" for "Weapon_301.json"; "" for a name without one.
    /// </summary>
    protected static string PrefixOf(string name) => name[..Math.Max(0, name.IndexOf('_'))];
}
