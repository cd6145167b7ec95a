using Common;
using Engine;

namespace Client;

/// <summary>Keeps the effects on each renderer of the scene, and the renderer's original materials.</summary>
public sealed class ShaderEffectHelper : Component
{
    sealed class RendererData
    {
        public Material[] mySrcMats = [];

        /// <summary>Oldest first. Only the last effect is visible.</summary>
        public readonly List<ShaderEffect> ses = [];
    }

    Dictionary<Renderer, RendererData> myData = [];

    /// <summary>Destroyed renderers are removed when there are this many entries.</summary>
    int cleanupThreshold = 256;

    /// <summary>The materials that effects use, in the order of <see cref="EffectMaterials"/>.</summary>
    public Material[] Materials = [];

    // Not used by any effect yet.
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
            // Makes effects write into copies, even if the renderer already had materials of its own.
            se.myRender.SharedMaterials = data.mySrcMats;
        }
        var top = data.ses.LastOrDefault();
        data.ses.Add(se);
        Apply(se, data.mySrcMats, top?.GetType() != se.GetType());
        if (se.myGroupID != -1) EndOlder(data.ses);
    }

    /// <summary>Ends older effects of the same class and group as the newest one.</summary>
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
        // These are the materials that the renderer draws with, so changes to the array are visible.
        var retMats = se.myRender.Materials;
        for (var i = 0; i < Math.Min(srcMats.Length, retMats.Length); i++) se.Apply(retMats, i, srcMats[i], switchShader);
    }

    /// <summary>Removes the entries of destroyed renderers.</summary>
    public void CleanCache()
    {
        myData = myData.Where(entry => entry.Key.IsAlive()).ToDictionary();
        cleanupThreshold = Math.Max(256, 2 * myData.Count);
    }
}
