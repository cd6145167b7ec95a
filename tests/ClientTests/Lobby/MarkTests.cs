using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>What tells the player that something new waits for him.</summary>
public sealed class MarkTests : IDisposable
{
    readonly ManualClock clock = new();

    Player Player => MeManager.MainPlayer!;

    public MarkTests() => SampleState.Begin(time: clock);

    public void Dispose() => Loop.Reset();

    T Mark<T>(Action<T> set) where T : Component, new()
    {
        var holder = new SceneObject(typeof(T).Name) { Active = false };
        var mark = holder.Add<T>();
        set(mark);
        holder.Active = true;
        Loop.Step(0.02);
        return mark;
    }

    [Fact]
    public void New_things_are_marked_where_they_can_be_seen()
    {
        Player.NewCollections = [];
        SceneObject[] marks = [new("things"), new("looks"), new("some"), new("toys and looks")];
        Mark<CollectionNewMark>(mark => mark.myContent = marks[0]);
        Mark<CollectionTypeNewMark>(mark => (mark.myContent, mark.myRewardType) = (marks[1], RewardType.CharacterSkin));
        Mark<CollectionCommonNewMark>(mark => (mark.myContent, mark.myIdList) = (marks[2], [4101, 1022]));
        Mark<AllHeroNewMarkSetter>(mark => mark.myContent = marks[3]);
        bool[] Lit(params List<int> ids)
        {
            Player.NotifyClickCollection([.. Player.NewCollections]);
            ids.ForEach(Player.NotifyNewCollection);
            return [.. marks.Select(mark => mark.Active)];
        }
        Assert.Equal([false, false, false, false], Lit());
        Assert.Equal([false, true, true, true], Lit(4101));
        Assert.Equal([false, true, false, true], Lit(4102, 123456));
        Assert.Equal([false, false, false, true], Lit(120));
        Assert.Equal([true, false, true, false], Lit(1022));
        Assert.Equal([false, false, false, false], Lit(8016));
        // The player's own picture is marked instead.
        Assert.Equal([false, false, false, false], Lit(9010));
    }

    [Fact]
    public void A_point_shows_while_fans_or_news_wait()
    {
        var (fans, news) = (Point(RedPointTrigger.NewFans), Point(RedPointTrigger.SystemMessage));
        var later = Point(RedPointTrigger.NewFans, level: 99);
        later.myImage.Enabled = false;
        Player.FansCount = 3;
        Mark<LobbyUIRedPoint>(_ => { });
        Assert.True(fans.myImage.Enabled);

        See(RedPointTrigger.NewFans);
        MeManager.Instance.Player = Player;
        Player.FansCount = 2;
        Assert.False(fans.myImage.Enabled);
        Player.FansCount = 4;
        Assert.True(fans.myImage.Enabled);
        Player.FansCount = 0;
        Assert.False(fans.myImage.Enabled);

        Say(250, 100);
        Assert.True(news.myImage.Enabled);
        See(RedPointTrigger.SystemMessage);
        Say(200);
        Assert.False(news.myImage.Enabled);
        Say(300);
        Assert.True(news.myImage.Enabled);

        RedPointManager.Instance.SetTrigger(RedPointTrigger.NewFans, true);
        Assert.False(later.myImage.Enabled);
        Player.Level = 99;
        Assert.True(later.myImage.Enabled);

        RedPointMsg Point(RedPointTrigger trigger, int level = 0) => Mark<RedPointMsg>(point =>
        {
            point.myTrigger = trigger;
            point.myLevelLimit = level;
            point.myImage = point.Obj.Add<Image>();
        });
        static void See(RedPointTrigger what) => RedPointManager.Instance.SetTrigger(what, false);
        static void Say(params long[] times) =>
            ChatManager.Instance.AddMessage(ChatChannelManager.GMChannel, [.. times.Select(time => new ChatMessageInfo { Time = time })]);
    }

    [Fact]
    public void A_point_shows_while_a_weapon_has_room_for_a_kit()
    {
        var kits = WeaponKitManager.Instance.InfoDict.Values;
        var unique = kits.First(kit => kit.Unique);
        var weapon = unique.FitWeapons[0];
        var plain = kits.First(kit => !kit.Unique && kit.FitWeapons.Contains(weapon));
        // One weapon has two slots, all others none.
        Player.WeaponExpLevelDict = new() { [weapon] = Formula.GET_KIT_WEAPON_LEVEL_LIMIT(1) };
        Player.WeaponKits = new() { [weapon] = [unique.ClassId, 0] };
        Player.ActiveWeaponKitIds = [];
        var point = new SceneObject("point");
        Mark<AllWeaponKitRedPoint>(mark => mark.myRedPoint = point);
        Assert.False(point.Active);
        Player.Reward(unique.ClassId);
        Assert.False(point.Active);
        Player.Reward(plain.ClassId);
        Assert.True(point.Active);
        // He has sold it.
        Player.RemoveReward(plain.ClassId);
        Assert.False(point.Active);
        Player.Reward(plain.ClassId);
        Assert.Equal(0, Player.WearKit(1, weapon, plain.ClassId));
        Assert.False(point.Active);
    }
}
