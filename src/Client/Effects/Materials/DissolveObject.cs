/*
 * Keeps the dissolve amount, start amount and colour for one renderer and writes them to the cover
 * material that the base class creates. When the shader is switched, the base class makes the
 * cover, calls CopyFrom and then Write; otherwise it only calls Write, so the texture is copied
 * once per cover.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Gradually dissolves the renderer or covers it with a material.</summary>
public sealed class DissolveObject : CoverEffect
{
    float myAmount, myStartAmount;
    Colour myFireColor;

    DissolveObject(Renderer rnd, float amount, float startAmount, Colour fireColor, int material) : base(rnd, material)
    {
        myGroupID = 0;
        // Nothing to notify yet: Create registers the object only after construction.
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
        // The first texture property found wins; with neither, the cover keeps its own texture.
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
