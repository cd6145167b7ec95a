using Base;
using Common;

namespace Client;

/// <summary>A toy whose button is grey if the player doesn't own it.</summary>
public sealed class CharacterActiveUnit : CharacterUnit
{
    public SelectableUIExt myButton;

    public override void Init(RewardInfo reward, Colour background)
    {
        base.Init(reward, background);
        myButton.Enable(MeManager.MainPlayer!.ExistCollection(reward.Id), setGray: true);
    }
}
