using Base;
using Common;
using Engine;

namespace Client;

/// <summary>A toy to choose. One that the player doesn't have is a dark shape behind a padlock, with what it costs.</summary>
public sealed class CharacterUnit : Component
{
    public MyToggle myToggle;
    public Button myBtn;
    public Image myIcon;

    /// <summary>Lies behind the picture.</summary>
    public Image myGround;
    public SceneObject myLock;
    public Text myPrice;

    public Colour myDark = Colour.Parse("#3B2F73");

    public CharacterInfo CharacterInfo { get; private set; }

    public void Init(RewardInfo reward, Colour ground)
    {
        var player = MeManager.MainPlayer!;
        CharacterInfo = (CharacterInfo)GameEntityManager.Instance.GetEntityInfo(reward.Id)!;
        myIcon.Sprite = SpriteUtils.GetEntitySprite(player.GetSelectedSkin(reward.Id));
        var isOwn = player.ExistCollection(reward.Id);
        (myLock.Active, myBtn.Enabled) = (!isOwn, isOwn);
        if (isOwn)
        {
            myGround.Colour = ground;
            return;
        }
        myIcon.Colour = myDark;
        myPrice.Content = $"{reward.Price}";
    }
}

/// <summary>All toys, those of the player first.</summary>
public sealed class CharacterGrid : Component
{
    public SceneObject myPrefab, myGrid;

    /// <summary>Take turns behind the toys.</summary>
    public List<Colour> myColourList = [];

    public List<CharacterUnit> myCharacterList { get; } = [];

    protected override void WhenCreated()
    {
        var toys = RewardManager.Instance.GetRewardsByType(RewardType.Character);
        foreach (var toy in toys.OrderBy(static id => !MeManager.MainPlayer!.ExistCollection(id)))
        {
            var unit = UIUtils.Instantiate(myPrefab, myGrid).Get<CharacterUnit>()!;
            unit.Init(RewardInfo.Find(toy)!, myColourList[myCharacterList.Count % myColourList.Count]);
            // Hints find the first ones by their tags.
            if (myCharacterList.Count < 2) unit.Obj.Tag = $"change_character_{myCharacterList.Count}";
            myCharacterList.Add(unit);
        }
    }
}
