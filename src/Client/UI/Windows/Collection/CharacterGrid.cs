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

/// <summary>A grid of all toys. Toys that the player owns come first.</summary>
public sealed class CharacterGrid : Component
{
    public SceneObject myPrefab, myGrid;

    /// <summary>Background colours, which the toys use in turn.</summary>
    public List<Colour> myColourList = [];

    public List<CharacterUnit> myCharacterList { get; } = [];

    protected override void WhenCreated()
    {
        var toys = RewardManager.Instance.GetRewardsByType(RewardType.Character);
        foreach (var toy in toys.OrderBy(static id => !MeManager.MainPlayer!.ExistCollection(id)))
        {
            var unit = UIUtils.Instantiate(myPrefab, myGrid).Get<CharacterUnit>()!;
            unit.Init(RewardInfo.Find(toy)!, myColourList[myCharacterList.Count % myColourList.Count]);
            // Lets guide hints find the first two toys by their tags.
            if (myCharacterList.Count < 2) unit.Obj.Tag = $"change_character_{myCharacterList.Count}";
            myCharacterList.Add(unit);
        }
    }
}
