using Engine;

namespace Client;

/// <summary>Draws an object and everything below it in front of or behind other transparent objects.</summary>
public sealed class SortOrderSetter : Component
{
    public int mySortOrder;

    public void RefreshOrder()
    {
        foreach (var renderer in Obj.FindAllInChildren<Renderer>(includeInactive: true)) renderer.SortingOrder = mySortOrder;
    }

    protected override void WhenStarted() => RefreshOrder();
}
