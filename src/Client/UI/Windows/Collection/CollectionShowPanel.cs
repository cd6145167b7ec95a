using Common;
using Engine;

namespace Client;

/// <summary>A large preview of a collection item. It is active while items of its type are viewed.</summary>
public abstract class CollectionShowPanel : Component
{
    public abstract void Show(RewardInfo reward);
}

public sealed class CollectionShowPanelEmotion : CollectionShowPanel
{
    public Image myImage;

    public override void Show(RewardInfo reward) => myImage.Sprite = SpriteUtils.GetRewardSprite(reward);
}

/// <summary>A preview that shows the model of a toy or a skin.</summary>
public class CollectionShowPanelModel : CollectionShowPanel
{
    public CollectionModelPanel myModelPanel;

    public override void Show(RewardInfo reward) => myModelPanel.Show(reward.Id);
}

/// <summary>A preview in which a plain toy demonstrates a gesture or a pose.</summary>
public abstract class CollectionShowPanelAct : CollectionShowPanelModel
{
    public int myCharacterId = Const.BLACK_MAN_ID;

    public override void Show(RewardInfo reward)
    {
        myModelPanel.Show(myCharacterId, greets: false);
        if (myModelPanel.myCurrentObj is { } toy) Play(toy, reward.Id);
    }

    protected abstract void Play(UIModel toy, int id);
}

public sealed class CollectionShowPanelExtraAnimation : CollectionShowPanelAct
{
    const float Fade = 0.15f;

    protected override void Play(UIModel toy, int id) => toy.PlayGesture(id, Fade);
}
