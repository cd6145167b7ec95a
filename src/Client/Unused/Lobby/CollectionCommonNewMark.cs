/*
 * Limits the new mark to rewards whose ids are in myIdList; an empty list matches none.
 */
using Common;

namespace Client;

public sealed class CollectionCommonNewMark : NewMark
{
    public List<int> myIdList = [];

    protected override bool IsIncluded(RewardInfo reward) => myIdList.Contains(reward.Id);
}
