using Engine;

namespace Client;

/// <summary>Puts all that an object holds above or below other things that one can see through.</summary>
public sealed class SortOrderSetter : Component
{
    public int mySortOrder;

    public void RefreshOrder()
    {
        foreach (var renderer in Obj.FindAllInChildren<Renderer>(inactiveToo: true)) renderer.SortingOrder = mySortOrder;
    }

    protected override void WhenStarted() => RefreshOrder();
}
