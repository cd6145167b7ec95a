using Base;
using Engine;

namespace Client;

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
