using Common;
using Engine;

namespace Client;

/// <summary>A toy that jumps out of the chest: either the reward itself, or a plain toy that demonstrates it.</summary>
public abstract class ChestRewardItemModel : ChestRewardItem
{
    protected virtual int ModelId => Const.BLACK_MAN_ID;

    public override void Init(ChestRewardData data)
    {
        base.Init(data);
        myGo = ChestRewardPanel.Instance!.ShowCharacter(ModelId);
    }

    public override void Show()
    {
        ChestRewardPanel.Instance!.myCharacterSlot.Get<Animator>()?.Play("up");
        if (myGo?.Get<UIModel>() is { } toy) Play(toy);
    }

    protected abstract void Play(UIModel toy);
}
