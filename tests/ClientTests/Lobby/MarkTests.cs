/*
 * Checks the marks that point a player to new items, fans, messages and free weapon slots.
 * SampleState.Begin prepares the player with a manual clock, and Loop.Reset clears up after each
 * test. Create builds a mark and lets it start; the tests then change the player or the managers
 * and read the mark without another step of the loop, so a mark has to react to the change itself
 * and not to the next frame.
 */
using Base;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The marks that tell a player about something new.</summary>
public sealed class MarkTests : IDisposable
{
    readonly ManualClock clock = new();

    Player Player => MeManager.MainPlayer!;

    public MarkTests() => SampleState.Begin(time: clock);

    public void Dispose() => Loop.Reset();

    /// <summary>
    /// Adding a component to an active object could start it before its fields are set. The object
    /// is therefore inactive until configure has run, and one step of the loop then lets the
    /// component start.
    /// </summary>
    T Create<T>(Action<T> configure) where T : Component, new()
    {
        var holder = new SceneObject(typeof(T).Name) { Active = false };
        var mark = holder.Add<T>();
        configure(mark);
        holder.Active = true;
        Loop.Step(0.02);
        return mark;
    }

    [Fact]
    public void New_items_are_marked_where_they_can_be_viewed()
    {
        Player.NewCollections = [];
        // The flags in the expected arrays below follow the order of these four objects.
        SceneObject[] marks = [new("things"), new("looks"), new("some"), new("toys and looks")];
        Create<CollectionNewMark>(mark => mark.myContent = marks[0]);
        Create<CollectionTypeNewMark>(mark => (mark.myContent, mark.myRewardType) = (marks[1], RewardType.CharacterSkin));
        Create<CollectionCommonNewMark>(mark => (mark.myContent, mark.myIdList) = (marks[2], [4101, 1022]));
        Create<AllHeroNewMarkSetter>(mark => mark.myContent = marks[3]);
        // Marks everything as seen first, so that the result depends only on the given ids and not
        // on those of the call before.
        bool[] GetMarksFor(params List<int> ids)
        {
            Player.NotifyClickCollection([.. Player.NewCollections]);
            ids.ForEach(Player.NotifyNewCollection);
            return [.. marks.Select(mark => mark.Active)];
        }
        Assert.Equal([false, false, false, false], GetMarksFor());
        // 4101 is a character skin and also in the id list of the third mark, so three marks light
        // up. 4102 in the next check is a skin outside that list, which leaves the third one dark.
        Assert.Equal([false, true, true, true], GetMarksFor(4101));
        Assert.Equal([false, true, false, true], GetMarksFor(4102, 123456));
        Assert.Equal([false, false, false, true], GetMarksFor(120));
        Assert.Equal([true, false, true, false], GetMarksFor(1022));
        Assert.Equal([false, false, false, false], GetMarksFor(8016));
        // New player icons are marked on the player's own icon instead.
        Assert.Equal([false, false, false, false], GetMarksFor(9010));
    }

    [Fact]
    public void A_red_dot_shows_while_there_are_unseen_fans_or_messages()
    {
        var (fans, news) = (CreateDot(RedPointTrigger.NewFans), CreateDot(RedPointTrigger.SystemMessage));
        var later = CreateDot(RedPointTrigger.NewFans, level: 99);
        later.myImage.Enabled = false;
        // The fans are there before the component starts, so it has to notice them at its start
        // and not only when the number changes.
        Player.FansCount = 3;
        Create<LobbyUIRedPoint>(_ => { });
        Assert.True(fans.myImage.Enabled);

        MarkAsSeen(RedPointTrigger.NewFans);
        // Receiving the same player again must not bring back a dot that has been seen. After that
        // only a rise in the number lights it, as from 2 to 4, and a fall to 0 puts it out.
        MeManager.Instance.Player = Player;
        Player.FansCount = 2;
        Assert.False(fans.myImage.Enabled);
        Player.FansCount = 4;
        Assert.True(fans.myImage.Enabled);
        Player.FansCount = 0;
        Assert.False(fans.myImage.Enabled);

        // The times are out of order on purpose: the latest one, 250, counts as seen afterwards. A
        // message from 200 is then old and one from 300 is new.
        AddMessages(250, 100);
        Assert.True(news.myImage.Enabled);
        MarkAsSeen(RedPointTrigger.SystemMessage);
        AddMessages(200);
        Assert.False(news.myImage.Enabled);
        AddMessages(300);
        Assert.True(news.myImage.Enabled);

        // The trigger is set while the level is too low. Reaching level 99 must show the dot
        // without the trigger being set again.
        RedPointManager.Instance.SetTrigger(RedPointTrigger.NewFans, true);
        Assert.False(later.myImage.Enabled);
        Player.Level = 99;
        Assert.True(later.myImage.Enabled);

        RedPointMsg CreateDot(RedPointTrigger trigger, int level = 0) => Create<RedPointMsg>(dot =>
        {
            dot.myTrigger = trigger;
            dot.myLevelLimit = level;
            dot.myImage = dot.Obj.Add<Image>();
        });
        static void MarkAsSeen(RedPointTrigger trigger) => RedPointManager.Instance.SetTrigger(trigger, false);
        static void AddMessages(params long[] times) =>
            ChatManager.Instance.AddMessage(ChatChannelManager.GMChannel, [.. times.Select(time => new ChatMessageInfo { Time = time })]);
    }

    [Fact]
    public void A_red_dot_shows_while_a_weapon_has_a_free_slot_for_an_owned_kit()
    {
        var kits = WeaponKitManager.Instance.InfoDict.Values;
        var unique = kits.First(kit => kit.Unique);
        var weapon = unique.FitWeapons[0];
        var plain = kits.First(kit => !kit.Unique && kit.FitWeapons.Contains(weapon));
        // One weapon has two slots, all others have none.
        Player.WeaponExpLevelDict = new() { [weapon] = Formula.GET_KIT_WEAPON_LEVEL_LIMIT(1) };
        // The first slot holds the unique kit and the 0 stands for a free second slot.
        Player.WeaponKits = new() { [weapon] = [unique.ClassId, 0] };
        Player.ActiveWeaponKitIds = [];
        var dot = new SceneObject("point");
        Create<AllWeaponKitRedPoint>(mark => mark.myRedPoint = dot);
        Assert.False(dot.Active);
        // The weapon already wears this unique kit, so another one cannot fill the free slot and
        // there is nothing to point at.
        Player.Reward(unique.ClassId);
        Assert.False(dot.Active);
        Player.Reward(plain.ClassId);
        Assert.True(dot.Active);
        // The player has sold the kit.
        Player.RemoveReward(plain.ClassId);
        Assert.False(dot.Active);
        Player.Reward(plain.ClassId);
        // The plain kit goes into the second slot, index 1. The player still owns it, but no slot
        // is free any more, so the dot goes out.
        Assert.Equal(0, Player.WearKit(1, weapon, plain.ClassId));
        Assert.False(dot.Active);
    }
}
