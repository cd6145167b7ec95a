using Engine;

namespace Client;

/// <summary>Runs the routines of all web requests, independent of the current scene.</summary>
public sealed class WWWLoader : Component
{
    static WWWLoader? loader;

    public static WWWLoader Loader
    {
        get
        {
            if (loader.IsAlive()) return loader;
            var obj = new SceneObject("WWWLoader");
            obj.KeepAcrossScenes();
            return loader = obj.Add<WWWLoader>();
        }
    }
}
