using Engine;

namespace Client;

/// <summary>Carries the routines of all web loads, whatever scene is shown.</summary>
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
