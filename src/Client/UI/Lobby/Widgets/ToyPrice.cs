using System.Globalization;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>What a toy costs that isn't the player's yet. It hangs on the toy's belly and lights up as soon as he can pay.</summary>
public sealed class ToyPrice : PlayerItemWidget, INeedsArea
{
    /// <summary>Over the toy's feet.</summary>
    public float myHeight = 0.42f;

    public Button myButton;
    public Group myGroup;

    /// <summary>One is there when the coins are too few, the other when they are enough. Both tell the price.</summary>
    public SceneObject myDear, myPayable;
    public List<Text> myNumbers;

    LobbyToy toy = null!;

    protected override PlayerItemType ItemType => PlayerItemType.Money;

    public void Init(LobbyToy toy, string tag)
    {
        (this.toy, Obj.Tag) = (toy, tag);
        myButton.Clicked += toy.Touch;
        foreach (var number in myNumbers) number.Content = Price.ToString(CultureInfo.InvariantCulture);
        Follow();
    }

    int Price => RewardInfo.Find(toy.SkinId)!.Price;

    protected override void Show(Player player)
    {
        if (player.ExistCollection(toy.SkinId)) Obj.Destroy();
        myPayable.Active = player.Money >= Price;
        myDear.Active = !myPayable.Active;
    }

    protected override void LateFrame() => Follow();

    void Follow()
    {
        // While Cog meets somebody new nothing is for sale.
        myGroup.Target = LobbyUIRoot.Instance is { RootUIReady: true };
        myGroup.Opacity = myGroup.Target ? 1 : 0;
        if (!toy.IsAlive()) Obj.Destroy();
        else if (Camera.Main != null) Obj.Position = UIUtils.WorldToUIPos(toy.Obj.Position + new Vector3(0, myHeight, 0));
    }
}
