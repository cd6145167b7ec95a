using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A mark that shows the quality of an item by its colour and by one to five dots.</summary>
public sealed class QualityMark : Component
{
    /// <summary>A colour for each quality, from the lowest to the highest.</summary>
    public List<Colour> myColours = [];

    /// <summary>Images that are tinted in the colour of the quality.</summary>
    public List<Image> myColoured = [];

    /// <summary>The lowest quality shows one dot, and each higher quality one more.</summary>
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
