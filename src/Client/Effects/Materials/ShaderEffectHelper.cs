using Common;
using Engine;

namespace Client;

/// <summary>Knows which effects lie on each renderer of the scene, and what it looks like without them.</summary>
public sealed class ShaderEffectHelper : Component
{
    sealed class RendererData
    {
        public Material[] mySrcMats = [];

        /// <summary>The newest is the last, and shows.</summary>
        public readonly List<ShaderEffect> ses = [];
    }

    Dictionary<Renderer, RendererData> myData = [];

    /// <summary>With so many entries, some are surely of renderers that have gone.</summary>
    int cleanupThreshold = 256;

    /// <summary>What effects put over things, in the order of <see cref="EffectMaterials"/>.</summary>
    public Material[] Materials = [];

    // For effects to come.
    public Shader[] Shaders = [];
    public Texture[] Textures = [];

    public static ShaderEffectHelper? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        Engine.Shaders.Prewarm(Materials);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    internal void NotifyCreated(ShaderEffect? se)
    {
        if (!CheckAlive(se)) return;
        if (!myData.TryGetValue(se.myRender, out var data))
        {
            if (myData.Count >= cleanupThreshold) CleanCache();
            data = new();
            myData[se.myRender] = data;
        }
        if (data.ses.Count == 0)
        {
            data.mySrcMats = se.myRender.SharedMaterials;
            // Effects write into copies, also where it has materials of its own.
            se.myRender.SharedMaterials = data.mySrcMats;
        }
        var top = data.ses.LastOrDefault();
        data.ses.Add(se);
        Apply(se, data.mySrcMats, top?.GetType() != se.GetType());
        if (se.myGroupID != -1) EndOlder(data.ses);
    }

    /// <summary>The newest effect ends older ones of its kind and group.</summary>
    static void EndOlder(List<ShaderEffect> effects)
    {
        var newest = effects[^1];
        for (var i = effects.Count - 2; i >= 0; i--)
        {
            var older = effects[i];
            if (older.myGroupID != newest.myGroupID || older.GetType() != newest.GetType()) continue;
            effects.RemoveAt(i);
            older.myDestroyed = true;
        }
    }

    internal void NotifyParamsChanged(ShaderEffect? se)
    {
        if (!CheckAlive(se)) return;
        if (myData.GetValueOrDefault(se.myRender) is not { ses.Count: > 0 } data) LogUtils.Error("se in data error!!!" + se.GetType().Name);
        else if (data.ses[^1] == se) Apply(se, data.mySrcMats, false);
    }

    internal void NotifyDestroy(ShaderEffect? se)
    {
        if (!CheckAlive(se)) return;
        if (!myData.TryGetValue(se.myRender, out var data))
        {
            LogUtils.Error("Destroy, SE in data error!!!!" + se.GetType().Name);
            return;
        }
        var wasTop = data.ses.LastOrDefault() == se;
        if (!data.ses.Remove(se))
        {
            LogUtils.Error("remove se failed!!!" + se.GetType().Name);
            return;
        }
        if (wasTop)
        {
            if (data.ses.LastOrDefault() is { } next) Apply(next, data.mySrcMats, next.GetType() != se.GetType());
            else se.myRender.SharedMaterials = data.mySrcMats;
        }
        se.myDestroyed = true;
    }

    static bool CheckAlive([System.Diagnostics.CodeAnalysis.NotNullWhen(true)] ShaderEffect? se)
    {
        if (se == null) LogUtils.Error("se is null!!!!");
        else if (!se.myRender.IsAlive()) LogUtils.Error("se myRenderer is null!!!");
        else return true;
        return false;
    }

    static void Apply(ShaderEffect se, Material[] srcMats, bool switchShader)
    {
        // These are the renderer's own: what is put among them shows.
        var retMats = se.myRender.Materials;
        for (var i = 0; i < Math.Min(srcMats.Length, retMats.Length); i++) se.Apply(retMats, i, srcMats[i], switchShader);
    }

    /// <summary>Forgets the renderers that have gone.</summary>
    public void CleanCache()
    {
        myData = myData.Where(entry => entry.Key.IsAlive()).ToDictionary();
        cleanupThreshold = Math.Max(256, 2 * myData.Count);
    }
}
