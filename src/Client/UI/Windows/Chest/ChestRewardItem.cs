using Common;
using Engine;

namespace Client;

/// <summary>Base class for the display of a reward. <see cref="Show"/> starts its animation when it becomes visible.</summary>
public abstract class ChestRewardItem : Component
{
    public Text? myTypeText, myNameText;
    public QualityMark? myQuality;

    protected RewardInfo myInfo { get; private set; }

    /// <summary>The model shown with the reward, if any.</summary>
    protected SceneObject? myGo { get; set; }

    public virtual void Init(ChestRewardData data)
    {
        myInfo = RewardInfo.Find(data.Id)!;
        myNameText?.Content = LanguageManager.Instance.GetText(myInfo.Name);
        myTypeText?.Content = LanguageManager.Instance.GetEnumName(myInfo.RewardType);
        myQuality?.Show(myInfo.Quality);
    }

    public virtual void Show() { }

    protected override void WhenEnabled() => ShowModel(true);
    protected override void WhenDisabled() => ShowModel(false);
    protected override void WhenDestroyed() => myGo?.Destroy();

    void ShowModel(bool isShown)
    {
        if (myGo.IsAlive()) myGo.Active = isShown;
    }
}

/// <summary>A reward shown as an image: an emote, kit or icon.</summary>
public class ChestRewardItemPicture : ChestRewardItem
{
    public Image myImage;

    public override void Init(ChestRewardData data)
    {
        base.Init(data);
        myImage.Sprite = SpriteUtils.GetRewardSprite(myInfo);
    }
}

/// <summary>A toy or a skin.</summary>
public class ChestRewardItemCharacter : ChestRewardItemModel
{
    protected override int ModelId => myInfo.Id;
    protected override void Play(UIModel toy) => ChestRewardPanel.Instance!.myViewer?.PlayClick();
}

/// <summary>A gesture.</summary>
public sealed class ChestRewardItemExtraAnimation : ChestRewardItemModel
{
    protected override void Play(UIModel toy) => toy.PlayGesture(myInfo.Id, 0);
}

/// <summary>A pose for the end of a match, with its effects.</summary>
public sealed class ChestRewardItemAction : ChestRewardItemModel
{
    SceneObject? myTrigger;

    protected override void Play(UIModel toy) => myTrigger = CompleteActionManager.Instance.PlayCompleteAction(toy.Obj, myInfo.Id);

    protected override void WhenDestroyed()
    {
        TriggerManager.EndTrigger(myTrigger);
        base.WhenDestroyed();
    }
}

/// <summary>The money given instead of a reward that the player already owns.</summary>
public sealed class ChestRewardMoney : Component
{
    public Image myItemTypeImage;
    public Text myAmountText;

    public void Init(ChestRewardData data)
    {
        myItemTypeImage.Sprite = SpriteUtils.GetPlayerItemTypeSprite(data.ItemType);
        myAmountText.Content = $"{data.Agiotage}";
    }
}

/// <summary>A thumbnail of a reward that was already revealed.</summary>
public sealed class ChestRewardPicture : Component
{
    public Image myImage;
    public QualityMark myQuality;

    public void Init(ChestRewardData data)
    {
        var info = RewardInfo.Find(data.Id)!;
        myImage.Sprite = SpriteUtils.GetRewardSprite(info);
        myQuality.Show(info.Quality);
    }
}
