using Base;
using Engine;

namespace Client;

/// <summary>Indices of the effects' materials in <see cref="ShaderEffectHelper.Materials"/>.</summary>
static class EffectMaterials
{
    public const int Dissolve = 0, StateColour = 1, Rim = 2, Flash = 3, FlashMetal = 4, Grey = 5, Hide = 6, Flat = 7, Frost = 8;
    public const int Transparent = 9, Outline = 10, OutlineMetal = 11, Veil = 12;
}

/// <summary>Replaces all materials of a renderer with copies of a single material.</summary>
public abstract class CoverEffect(Renderer rnd, int material) : ShaderEffect(rnd)
{
    public sealed override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        if (switchShader)
        {
            retMats[matID] = new(GetMaterial(material));
            CopyFrom(srcMat, retMats[matID]);
        }
        Write(retMats[matID]);
    }

    /// <summary>Copies values from the renderer's own material, such as its texture.</summary>
    protected virtual void CopyFrom(Material original, Material cover) { }

    /// <summary>Writes the effect's values to the new material.</summary>
    protected virtual void Write(Material cover) { }
}

public sealed class GrayObject(Renderer rnd) : CoverEffect(rnd, EffectMaterials.Grey)
{
    public static GrayObject Create(Renderer rnd) => Register(new GrayObject(rnd));

    protected override void CopyFrom(Material original, Material cover) => cover.MainTexture = original.MainTexture;
}

/// <summary>Makes the renderer almost invisible: only its edges shimmer.</summary>
public sealed class HideObject(Renderer rnd) : CoverEffect(rnd, EffectMaterials.Hide)
{
    float myTime;

    public static HideObject Create(Renderer rnd) => Register(new HideObject(rnd));

    public void SetParams(float time)
    {
        myTime = time;
        NotifyParamsChanged();
    }

    protected override void Write(Material cover) => cover.SetFloat("_TimeFlow", myTime);
}

/// <summary>Makes the renderer transparent. A colour of 0.5 in all components leaves it as it is.</summary>
public sealed class TransparentObject(Renderer rnd, int material) : CoverEffect(rnd, material)
{
    Colour myColor = new(0.5f, 0.5f, 0.5f, 0.5f);

    public static TransparentObject Create(Renderer rnd) => Register(new TransparentObject(rnd, EffectMaterials.Transparent));
    public static TransparentObject CreateWithShadow(Renderer rnd) => Register(new TransparentObject(rnd, EffectMaterials.Veil));

    public void SetColor(Colour c)
    {
        myColor = c;
        NotifyParamsChanged();
    }

    protected override void CopyFrom(Material original, Material cover) => cover.MainTexture = original.MainTexture;
    protected override void Write(Material cover) => cover.SetColour("_Color", myColor);
}

/// <summary>Shows something hidden in the grass, with edges in the colour of its faction.</summary>
public sealed class FadeObject(Renderer rnd) : CoverEffect(rnd, EffectMaterials.Rim)
{
    public static readonly Colour FriendColor = new(0, 1, 1, 0), EnermyColor = new(1, 0, 0, 1);

    Colour myColor = new(0, 1, 1, 1);

    public static FadeObject Create(Renderer rnd) => Register(new FadeObject(rnd));

    public void SetColor(Colour c)
    {
        myColor = c;
        NotifyParamsChanged();
    }

    protected override void Write(Material cover) => cover.SetColour("_RimColor", myColor);
}

/// <summary>Gradually dissolves the renderer or covers it with a material.</summary>
public sealed class DissolveObject : CoverEffect
{
    float myAmount, myStartAmount;
    Colour myFireColor;

    DissolveObject(Renderer rnd, float amount, float startAmount, Colour fireColor, int material) : base(rnd, material)
    {
        myGroupID = 0;
        Set(amount, startAmount, fireColor);
    }

    /// <param name="material">An index from <see cref="EffectMaterials"/>.</param>
    public static DissolveObject Create(Renderer rnd, float amount, float startAmount, Colour fireColor, int material) =>
        Register(new DissolveObject(rnd, amount, startAmount, fireColor, material));

    public void SetParams(float amount, float startAmount, Colour fireColor)
    {
        Set(amount, startAmount, fireColor);
        NotifyParamsChanged();
    }

    void Set(float amount, float startAmount, Colour fireColor)
    {
        myAmount = amount;
        myStartAmount = startAmount;
        myFireColor = fireColor;
    }

    protected override void CopyFrom(Material original, Material cover)
    {
        if (original.Has("_MainTex")) cover.MainTexture = original.MainTexture;
        else if (original.Has("_AlbedoMap")) cover.MainTexture = original.GetTexture("_AlbedoMap");
    }

    protected override void Write(Material cover)
    {
        cover.SetFloat("_Amount", myAmount);
        cover.SetFloat("_StartAmount", myStartAmount);
        cover.SetColour("_DissolveColor", myFireColor);
    }
}

/// <summary>Base class for effects that change only the materials of models, which are either soft or metallic.</summary>
/// <remarks>The two are recognised by the length of their shader's name.</remarks>
public abstract class ModelEffect(Renderer rnd) : ShaderEffect(rnd)
{
    protected static bool IsSoft(Material original) => original.ShaderName.Length == 14;
    protected static bool IsMetal(Material original) => original.ShaderName.Length == 24;

    protected static Material CreateCover(Material original, int material, bool isMetal = false)
    {
        var cover = new Material(GetMaterial(material));
        if (!isMetal) cover.SetTexture("_AlbedoMap", original.GetTexture("_AlbedoMap"));
        cover.SetTexture("_SpecMap", original.GetTexture("_SpecMap"));
        return cover;
    }
}

public sealed class OutlineObject(Renderer rnd, float width, Colour color) : ModelEffect(rnd)
{
    float myWidth = width;
    Colour myColor = color;

    /// <param name="width">In world units.</param>
    public static OutlineObject Create(Renderer rnd, float width, Colour color) => Register(new OutlineObject(rnd, width, color));

    public void SetParams(float width, Colour color)
    {
        (myWidth, myColor) = (width, color);
        NotifyParamsChanged();
    }

    public override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        var isMetal = IsMetal(srcMat);
        if (!isMetal && !IsSoft(srcMat)) return;
        if (switchShader) retMats[matID] = CreateCover(srcMat, isMetal ? EffectMaterials.OutlineMetal : EffectMaterials.Outline, isMetal);
        retMats[matID].SetFloat("_Outline", myWidth);
        retMats[matID].SetColour("_OutLineColor", myColor);
    }
}

/// <summary>Tints the renderer to show a state.</summary>
public sealed class StateColorObject(Renderer rnd, Colour stateColor) : ModelEffect(rnd)
{
    Colour myStateColor = stateColor;

    /// <param name="stateColor">Multiplied with the renderer's own colours. Values above 1 cover them.</param>
    public static StateColorObject Create(Renderer rnd, Colour stateColor) => Register(new StateColorObject(rnd, stateColor));

    public Colour GetStateColor() => myStateColor;

    public void SetParams(Colour stateColor)
    {
        myStateColor = stateColor;
        NotifyParamsChanged();
    }

    public override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        if (!IsSoft(srcMat)) return;
        if (switchShader) retMats[matID] = CreateCover(srcMat, EffectMaterials.StateColour);
        retMats[matID].SetColour("_Color", myStateColor);
    }
}

/// <summary>Light that moves across the renderer, driven by an animator.</summary>
public sealed class FlashObject(Renderer rnd) : ModelEffect(rnd)
{
    readonly Material?[] myCloneMats = new Material?[rnd.SharedMaterials.Length];

    public static FlashObject Create(Renderer rnd) => Register(new FlashObject(rnd));

    public override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        if (!switchShader || matID >= myCloneMats.Length) return;
        if (!srcMat.ShaderName.Contains("pbr", StringComparison.OrdinalIgnoreCase)) return;
        var isMetal = srcMat.ShaderName.Contains("metal", StringComparison.OrdinalIgnoreCase);
        retMats[matID] = myCloneMats[matID] ??= CreateCover(srcMat, isMetal ? EffectMaterials.FlashMetal : EffectMaterials.Flash, isMetal);
    }
}

/// <summary>Replaces some materials of the renderer.</summary>
/// <param name="matId">Indices of the replaced materials; <paramref name="material"/> has one for each.</param>
public sealed class ReplaceMatObject(Renderer rnd, int[] matId, Material[] material) : ShaderEffect(rnd)
{
    public static ReplaceMatObject Create(Renderer rnd, int[] matId, Material[] material) =>
        Register(new ReplaceMatObject(rnd, matId, material));

    public override void Apply(Material[] retMats, int matID, Material srcMat, bool switchShader)
    {
        var i = Array.IndexOf(matId, matID);
        if (switchShader && i >= 0) retMats[matID] = material[i];
    }
}
