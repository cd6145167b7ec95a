using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Tells how rare a thing is, by a colour and by one to five dots.</summary>
public sealed class QualityMark : Component
{
    /// <summary>From the plainest to the best.</summary>
    public List<Colour> myColours = [];

    /// <summary>All that takes the colour.</summary>
    public List<Image> myColoured = [];

    /// <summary>Of these as many are shown as the quality counts.</summary>
    public List<Image> myDots = [];

    public void Show(RewardQuality quality)
    {
        var colour = myColours[(int)quality];
        foreach (var image in myColoured) image.Colour = colour;
        for (var i = 0; i < myDots.Count; i++)
        {
            myDots[i].Colour = colour;
            myDots[i].Obj.Active = i <= (int)quality;
        }
    }
}
