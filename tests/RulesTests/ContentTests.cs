using Common;

namespace RulesTests;

public class ContentTests
{
    [Fact]
    public void A_new_player_owns_things_that_exist()
    {
        Shipped.Load();
        int[] actions = [.. Const.DEF_WIN_ACTION, .. Const.DEF_LOSE_ACTION, .. Const.DEF_MVP_ACTION];
        int[] owned = [.. Const.DEF_ACTIVE_CHARACTER, .. Const.DEF_ACTIVE_EMOTION, .. actions, .. Const.DEF_KITS.Keys];
        Assert.All(owned, id => Assert.NotNull(RewardInfo.Find(id)));
    }
}
