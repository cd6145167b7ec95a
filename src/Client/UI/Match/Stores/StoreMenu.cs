using System.Numerics;
using Engine;

namespace Client;

public sealed class StoreMenu : Component
{
    /// <summary>
    /// Position outside the screen. A hidden menu stays active there, so that it still reacts when the player's marbles change.
    /// </summary>
    static readonly Vector3 hiddenPosition = new(3000, 3000, 0);

    public GoodsGrid myGrid;

    /// <summary><see cref="myEmptyUI"/> replaces <see cref="myMenu"/> if there are no goods.</summary>
    public SceneObject myMenu, myEmptyUI;

    public void Init(int storeId, List<int> goodsList)
    {
        (myMenu.Active, myEmptyUI.Active) = (goodsList.Count > 0, goodsList.Count == 0);
        if (goodsList.Count > 0) myGrid.Init(storeId, goodsList);
    }

    public void Show() => Obj.LocalPosition = Vector3.Zero;
    public void Hide() => Obj.LocalPosition = hiddenPosition;
    public void Refresh() => myGrid.Refresh();
}
