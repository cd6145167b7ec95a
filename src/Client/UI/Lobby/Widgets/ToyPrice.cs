using System.Globalization;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Price of a toy that the player doesn't own yet. It is attached to the toy's belly, and lights up if the player can afford it.
/// </summary>
public sealed class ToyPrice : PlayerItemWidget, INeedsArea
{
    /// <summary>Height above the toy's feet.</summary>
    public float myHeight = 0.42f;

    public Button myButton;
    public Group myGroup;

    /// <summary>The price tag, in two versions.</summary>
    public SceneObject
        myDear, // Shown if the player can't afford the toy.
        myPayable; // Shown if the player can afford the toy.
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
        // Hide the price while Cog talks to a new player, because nothing is for sale yet.
        myGroup.Target = LobbyUIRoot.Instance is { RootUIReady: true };
        myGroup.Opacity = myGroup.Target ? 1 : 0;
        if (!toy.IsAlive()) Obj.Destroy();
        else if (Camera.Main != null) Obj.Position = UIUtils.WorldToUIPos(toy.Obj.Position + new Vector3(0, myHeight, 0));
    }
}
