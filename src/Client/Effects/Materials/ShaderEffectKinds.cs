using Engine;

namespace Client;

/// <summary>Indices of the effects' materials in <see cref="ShaderEffectHelper.Materials"/>.</summary>
static class EffectMaterials
{
    public const int Dissolve = 0, StateColour = 1, Rim = 2, Flash = 3, FlashMetal = 4, Grey = 5, Hide = 6, Flat = 7, Frost = 8;
    public const int Transparent = 9, Outline = 10, OutlineMetal = 11, Veil = 12;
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
