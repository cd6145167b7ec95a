/*
 * Fills a grid with one icon per item of a store and passes refreshes on to those icons.
 */
using Engine;

namespace Client;

public sealed class GoodsGrid : Component
{
    readonly List<GoodsIcon> myObjs = [];

    public SceneObject myGrid, myPrefab;

    public void Init(int storeId, List<int> goodsList)
    {
        // A repeated Init replaces the old icons instead of adding to them.
        foreach (var icon in myObjs) icon.Obj.Destroy();
        myObjs.Clear();
        foreach (var goods in goodsList)
        {
            var icon = UIUtils.Instantiate(myPrefab, myGrid).Get<GoodsIcon>()!;
            icon.Init(storeId, goods);
            myObjs.Add(icon);
        }
    }

    public void Refresh() => myObjs.ForEach(static icon => icon.Refresh());
}
