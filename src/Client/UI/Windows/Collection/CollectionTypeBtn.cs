using Common;
using Engine;

namespace Client;

/// <summary>A tab of the collection, marked while it has new items. New skins also mark the tab of the toys.</summary>
public sealed class CollectionTypeBtn : NewMark
{
    public RewardType myType;
    public Toggle myBtn;

    /// <summary>
    /// What items of this type do in a match. For toys and their skins, the text can contain the toy's name and the name and description of
    /// its trick.
    /// </summary>
    [TextKey] public string myUse = "";

    /// <summary>The large preview of the selected item.</summary>
    public CollectionShowPanel myShowPanel;

    protected override bool IsIncluded(RewardInfo reward) =>
        reward.RewardType == myType || myType == RewardType.Character && reward.RewardType == RewardType.CharacterSkin;
}
