using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A selectable toy. If the player doesn't own it, it is grey, with a padlock and its price.</summary>
public class CharacterUnit : Component
{
    public MyToggle myToggle;
    public Button myBtn;
    public Image myIcon;

    /// <summary>The background of the icon.</summary>
    public Image myGround;
    public SceneObject myLock;
    public Text myPrice;

    public CharacterInfo CharacterInfo { get; private set; }

    public virtual void Init(RewardInfo reward, Colour background)
    {
        var player = MeManager.MainPlayer!;
        CharacterInfo = (CharacterInfo)GameEntityManager.Instance.GetEntityInfo(reward.Id)!;
        myIcon.Sprite = SpriteUtils.GetEntitySprite(player.GetSelectedSkin(reward.Id));
        var isOwned = player.ExistCollection(reward.Id);
        (myLock.Active, myBtn.Enabled) = (!isOwned, isOwned);
        Obj.Get<GrayUI>()?.SetGray(!isOwned);
        if (isOwned) myGround.Colour = background;
        else myPrice.Content = $"{reward.Price}";
    }
}
