/*
 * Covers a renderer's metal and soft materials with matching outline materials and writes the
 * width and colour to them.
 */
using Base;
using Engine;

namespace Client;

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
        // Other materials get no cover, so this must return before the outline values are written
        // to them.
        if (!isMetal && !IsSoft(srcMat)) return;
        if (switchShader) retMats[matID] = CreateCover(srcMat, isMetal ? EffectMaterials.OutlineMetal : EffectMaterials.Outline, isMetal);
        // Also runs without a shader switch, updating the existing cover.
        retMats[matID].SetFloat("_Outline", myWidth);
        retMats[matID].SetColour("_OutLineColor", myColor);
    }
}
