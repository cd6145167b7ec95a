using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A selectable toy. If the player doesn't own it, it is shown as a dark silhouette with a padlock and its price.</summary>
public sealed class CharacterUnit : Component
{
    public MyToggle myToggle;
    public Button myBtn;
    public Image myIcon;

    /// <summary>The background of the icon.</summary>
    public Image myGround;
    public SceneObject myLock;
    public Text myPrice;

    public Colour myDark = Colour.Parse("#3B2F73");

    public CharacterInfo CharacterInfo { get; private set; }

    public void Init(RewardInfo reward, Colour background)
    {
        var player = MeManager.MainPlayer!;
        CharacterInfo = (CharacterInfo)GameEntityManager.Instance.GetEntityInfo(reward.Id)!;
        myIcon.Sprite = SpriteUtils.GetEntitySprite(player.GetSelectedSkin(reward.Id));
        var isOwned = player.ExistCollection(reward.Id);
        (myLock.Active, myBtn.Enabled) = (!isOwned, isOwned);
        if (isOwned)
        {
            myGround.Colour = background;
            return;
        }
        myIcon.Colour = myDark;
        myPrice.Content = $"{reward.Price}";
    }
}
