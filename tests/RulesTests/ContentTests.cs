using Common;

namespace RulesTests;

public class ContentTests
{
    [Fact]
    public void A_new_player_owns_things_that_exist()
    {
        Shipped.Load();
        int[] ids = [.. Const.DEF_ACTIVE_CHARACTER, .. Const.DEF_ACTIVE_EMOTION, .. Const.DEF_WIN_ACTION, .. Const.DEF_LOSE_ACTION, .. Const.DEF_MVP_ACTION, .. Const.DEF_KITS.Keys];
        Assert.All(ids, id => Assert.NotNull(RewardManager.Instance.GetRewardInfo(id)));
    }
}
