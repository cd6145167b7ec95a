using Base;
using Engine;

namespace Client;

/// <summary>Colour layers. A higher one hides those below it.</summary>
public enum ECLayer { Default = 0, Flash = 10 }

/// <summary>
/// The colour that effects give to one renderer. Each layer fades to the colour that was requested last and, when no requests are left, to
/// the layer below.
/// </summary>
public sealed class EffectColor : Component
{
    static readonly ECLayer[] Layers = Enum.GetValues<ECLayer>();

    sealed class ECLayerInfo
    {
        public double StartTime;
        public float FadeTime;
        public bool Fade;
        public Colour StartColor, Color;
        public readonly List<(object Key, Colour Color)> InfoList = [];
    }

    readonly Dictionary<ECLayer, ECLayerInfo> myInfoDist = [];
    Renderer myRenderer;
    StateColorObject? mySco;

    public void Init(Renderer rend) => myRenderer = rend;

    /// <param name="fadeTime">In seconds.</param>
    /// <param name="key">Identifies the request when it is removed.</param>
    public void SetColor(Colour color, float fadeTime, ECLayer layer, object key)
    {
        if (!myRenderer.IsAlive()) return;
        if (mySco == null)
        {
            mySco = StateColorObject.Create(myRenderer, Colour.White);
            Enabled = true;
        }
        else if (layer == ECLayer.Flash)
        {
            // A newer shader effect may cover the colour, but a flash must be visible, so put the colour back on top.
            ShaderEffect.Destroy(mySco);
            mySco.Recreate();
        }
        if (!myInfoDist.TryGetValue(layer, out var info))
        {
            info = new() { Color = ColourBelow(Array.IndexOf(Layers, layer)) };
            myInfoDist[layer] = info;
        }
        StartFade(info, fadeTime);
        info.InfoList.Add((key, color));
    }

    public void RemoveColor(float fadeTime, ECLayer layer, object key)
    {
        if (!myInfoDist.TryGetValue(layer, out var info)) return;
        var i = info.InfoList.FindIndex(request => request.Key == key);
        if (i < 0) return;
        info.InfoList.RemoveAt(i);
        if (i == info.InfoList.Count) StartFade(info, fadeTime);
    }

    static void StartFade(ECLayerInfo info, float fadeTime)
    {
        info.Fade = true;
        info.StartTime = Time.Seconds;
        info.StartColor = info.Color;
        info.FadeTime = fadeTime;
    }

    /// <summary>Returns the colour below a layer. Below the lowest one it is white, which leaves the renderer's own colours.</summary>
    Colour ColourBelow(int layer)
    {
        for (var i = layer - 1; i >= 0; i--)
            if (myInfoDist.TryGetValue(Layers[i], out var info)) return info.Color;
        return Colour.White;
    }

    protected override void EachFrame()
    {
        if (mySco == null)
        {
            Enabled = false;
            return;
        }
        for (var i = 0; i < Layers.Length; i++)
            if (myInfoDist.TryGetValue(Layers[i], out var info) && info.Fade) Blend(info, ColourBelow(i));
        mySco.SetParams(ColourBelow(Layers.Length));
        foreach (var layer in Layers)
            if (myInfoDist.TryGetValue(layer, out var info) && info is { Fade: false, InfoList.Count: 0 }) myInfoDist.Remove(layer);
        if (myInfoDist.Count > 0) return;
        ShaderEffect.Destroy(mySco);
        mySco = null;
        Enabled = false;
    }

    static void Blend(ECLayerInfo info, Colour below)
    {
        var target = info.InfoList.Count > 0 ? info.InfoList[^1].Color : below;
        var progress = info.FadeTime > 0 ? Math.Clamp((float)(Time.Seconds - info.StartTime) / info.FadeTime, 0, 1) : 1;
        info.Color = Colour.Lerp(info.StartColor, target, progress);
        info.Fade = progress < 1;
    }

    protected override void WhenDestroyed() => ShaderEffect.Destroy(mySco);
}
