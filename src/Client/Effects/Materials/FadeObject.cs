using Base;
using Engine;

namespace Client;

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
