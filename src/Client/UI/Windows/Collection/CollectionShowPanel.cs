using Common;
using Engine;

namespace Client;

/// <summary>Shows a thing of the collection large. It is active while things of its kind are looked at.</summary>
public abstract class CollectionShowPanel : Component
{
    public abstract void Show(RewardInfo reward);
}

public sealed class CollectionShowPanelEmotion : CollectionShowPanel
{
    public Image myImage;

    public override void Show(RewardInfo reward) => myImage.Sprite = SpriteUtils.GetRewardSprite(reward);
}

/// <summary>Toys and their looks stand there themselves.</summary>
public class CollectionShowPanelModel : CollectionShowPanel
{
    public CollectionModelPanel myModelPanel;

    public override void Show(RewardInfo reward) => myModelPanel.Show(reward.Id);
}

/// <summary>A plain toy shows what all of them can do.</summary>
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

/// <summary>How toys win and lose, with all that belongs to it.</summary>
public sealed class CollectionShowPanelCompleteAction : CollectionShowPanelAct
{
    SceneObject? myTriggerObj;

    protected override void Play(UIModel toy, int id)
    {
        TriggerManager.EndTrigger(myTriggerObj);
        myTriggerObj = CompleteActionManager.Instance.PlayCompleteAction(toy.Obj, id);
    }

    protected override void WhenDisabled()
    {
        TriggerManager.EndTrigger(myTriggerObj);
        myTriggerObj = null;
    }
}
