/*
 * Gives the renderer tinted cover materials that keep each original's main texture.
 */
using Base;
using Engine;

namespace Client;

/// <summary>Makes the renderer transparent. A colour of 0.5 in all components leaves it as it is.</summary>
public sealed class TransparentObject(Renderer rnd, int material) : CoverEffect(rnd, material)
{
    Colour myColor = new(0.5f, 0.5f, 0.5f, 0.5f);

    public static TransparentObject Create(Renderer rnd) => Register(new TransparentObject(rnd, EffectMaterials.Transparent));
    /// <summary>
    /// Differs from Create only in the cover material: Veil instead of Transparent.
    /// </summary>
    public static TransparentObject CreateWithShadow(Renderer rnd) => Register(new TransparentObject(rnd, EffectMaterials.Veil));

    public void SetColor(Colour c)
    {
        // Must be stored before the notification, which reapplies only the newest effect on the
        // renderer; a covered or ended one just keeps the value.
        myColor = c;
        NotifyParamsChanged();
    }

    protected override void CopyFrom(Material original, Material cover) => cover.MainTexture = original.MainTexture;
    protected override void Write(Material cover) => cover.SetColour("_Color", myColor);
}
