using Engine;

namespace Client;

/// <summary>Switch that turns an element and its descendants grey, and restores their colours.</summary>
public sealed class GrayUI : Component
{
    readonly MaterialSwap materials = new();

    public bool Gray { get; private set; }

    public void SetGray(bool value)
    {
        if (value == Gray || GlobalUIManager.Instance is not { } shared) return;
        Gray = value;
        var elements = Obj.FindAllInChildren<Element>().Where(static element => element.Obj.Get<Mask>() == null);
        if (value) materials.Apply(elements, element => element is Text ? shared.myGrayFontMat : shared.myGrayMat);
        else materials.Restore(elements);
    }
}
