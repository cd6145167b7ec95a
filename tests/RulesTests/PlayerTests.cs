/*
 * Checks the rules that a Player keeps for its images, amounts, kits, rewards and recent lists,
 * together with the managers whose tables it consults. The constructor loads the shipped tables,
 * and each test then changes the one player through its public methods and looks at return values,
 * state and the order of events. Many expected numbers, such as experience per level or the slots
 * of a weapon, come from those tables, so a change of game data can break a test without a change
 * of code. Clone serves to check what serialization keeps.
 */
using Common;
using static Common.PlayerItemType;

namespace RulesTests;

public class PlayerTests
{
    /// <summary>
    /// xUnit creates an instance of the class for each test case, so no case sees the changes of
    /// another.
    /// </summary>
    readonly Player player = new();

    /// <summary>
    /// The field initializer has already created the player when this body runs, so the tables are
    /// loaded after the player's constructor but before the test.
    /// </summary>
    public PlayerTests() => Shipped.Load();

    /// <summary>
    /// Images 2 and 4 are sprays, 3 and 5 are photos. Deleting 2 skips the photo at 3 and selects
    /// 4, deleting 4 wraps around to 2, and deleting the photo 5 leaves the selected 2 alone.
    /// </summary>
    [Theory]
    [InlineData(2, 4)]
    [InlineData(4, 2)]
    [InlineData(5, 2)]
    public void Deleting_the_selected_spray_selects_the_next_one(int deleted, int left)
    {
        Own(2, ImageType.Spray);
        Own(3, ImageType.Photo);
        Own(4, ImageType.Spray);
        Own(5, ImageType.Photo);
        player.SprayIndex = deleted == 5 ? 2 : deleted;
        Assert.True(player.RemoveImage(deleted));
        Assert.Equal(left, player.SprayIndex);
        // One of these may be gone already, so the results are ignored. Without any spray left the
        // index falls back to 0, though photos remain.
        player.RemoveImage(2);
        player.RemoveImage(4);
        Assert.Equal(0, player.SprayIndex);
        Assert.False(player.RemoveImage(4));

        void Own(int index, ImageType type) => player.ImageURLDict[index] = new() { Index = index, ImageType = type };
    }

    [Fact]
    public void A_profile_with_a_hundred_changes_survives_serialization()
    {
        var random = new Random(3);
        var rewards = RewardManager.Instance.Rewards.ToArray();
        // Nine kinds of changes take turns for 100 rounds, so each runs at least 11 times. The
        // order matters little, but the kit rewards come before WearKit so that there is something
        // to wear. The upper bound of Next is exclusive, which makes the weapons 301 to 313.
        Action[] changes =
        [
            () => Award(Any([Money, Score, Exp, Diamond, Medal, Chest]), random.Next(-20, 200)),
            () => player.Reward(Any(rewards)),
            () => player.Reward(Any(RewardManager.Instance.GetRewardsByType(RewardType.WeaponKit))),
            () => player.EquipCollection(Any(rewards)),
            () => player.IncreaseWeaponExp(new Dictionary<int, int> { [random.Next(301, 314)] = random.Next(1, 9) }),
            () => player.WearKit(0, random.Next(301, 314), Any([.. player.ActiveWeaponKitIds.Keys, 8000])),
            () => player.AddRecentlyPlayer(random.Next(1, 999999)),
            () => Draw(Any([ImageType.Photo, ImageType.Spray])),
            () => player.Name = $"皮皮{random.Next(99)}",
        ];
        player.Gender = GenderType.Male;
        player.FansCount = 9998;
        for (var i = 0; i < 100; i++) changes[i % changes.Length]();
        // WearKit may refuse a random choice. This makes sure that at least one call succeeded,
        // since otherwise the comparison below would say nothing about worn kits.
        Assert.NotEmpty(player.WeaponKits);

        var copy = Assert.IsType<Player>(player.Clone());
        // Comparing the JSON texts covers nested lists and dictionaries without naming each field,
        // but a field that JSON omits would go unnoticed here.
        Assert.Equal(JsonUtils.ToJson(player), JsonUtils.ToJson(copy));

        // The list must not be empty: Next(0) returns 0, and the index would then be out of range.
        // That is why 8000 is added to the owned kits above.
        T Any<T>(IReadOnlyList<T> list) => list[random.Next(list.Count)];
        void Draw(ImageType type) => player.AddImage($"remote_{random.Next()}.png", [random.Next(), random.Next()], type, true);
    }

    /// <summary>
    /// Awards a single kind of item. The result tells whether the stored amount has changed, not
    /// whether the award was valid.
    /// </summary>
    bool Award(PlayerItemType type, int amount) => player.Award(new Dictionary<PlayerItemType, int> { [type] = amount });

    [Fact]
    public void Fields_that_only_one_side_knows_are_not_serialized()
    {
        player.Password = "secret";
        player.HideRank = 7;
        player.RewardChestId = 5;
        player.DataKill = 9;
        player.NotifyNewCollection(1010);
        var copy = (Player)player.Clone()!;
        // The copy holds what a player has when these fields are not transmitted. Two of these
        // defaults aren't zero: HideRank is 1 and RewardChestId is -1.
        Assert.Null(copy.Password);
        Assert.Equal(1, copy.HideRank);
        Assert.Equal(-1, copy.RewardChestId);
        Assert.Equal(0, copy.DataKill);
        Assert.Empty(copy.NewCollections);
    }

    /// <summary>
    /// Amounts are clamped, not refused: 30 - 50 gives 0 and 15 chests become 10. Score 10 loses
    /// nothing, while 11 drops to 8. Two int.MaxValue must end at the cap of 999999999 instead of
    /// overflowing to a negative sum. Medals need chests, so 25 of them give 0 when there is none.
    /// </summary>
    [Theory]
    [InlineData(Score, 10, -3, 10)]
    [InlineData(Score, 11, -3, 8)]
    [InlineData(Money, 30, -50, 0)]
    [InlineData(Money, int.MaxValue, int.MaxValue, 999999999)]
    [InlineData(Chest, 0, 15, 10)]
    [InlineData(Medal, 0, -3, 0)]
    [InlineData(Medal, 0, 25, 0)]
    public void Amounts_stay_within_their_bounds(PlayerItemType type, int before, int award, int after)
    {
        player.PlayerItemSet(type, before);
        // The setter may store another amount than the one passed, so the expected result of Award
        // is worked out from what is really there.
        before = player.PlayerItemGet(type);
        Assert.Equal(before != after, Award(type, award));
        Assert.Equal(after, player.GetPlayerItem(type));
    }

    [Fact]
    public void Medals_fill_the_chests_that_are_there()
    {
        // Each chest takes ten medals, so two chests hold 20 of the 25 and the rest is lost.
        player.Award(new Dictionary<PlayerItemType, int> { [Chest] = 2, [Medal] = 25 });
        Assert.Equal(20, player.Medal);
        Assert.True(player.RewardChest(4, 1));
        // The same arguments work once. The second call adds nothing, which leaves 2 + 1 = 3
        // chests.
        Assert.False(player.RewardChest(4, 1));
        Assert.Equal(3, player.Chest);
    }

    [Fact]
    public void Stars_and_experience_raise_the_rank_and_the_level()
    {
        List<string> events = [];
        player.OnPlayerItemUpdate += (_, type) => events.Add($"{type}");
        player.OnRankUpdate += p => events.Add($"rank {p.Rank}");
        player.OnLevelUpdate += p => events.Add($"level {p.Level}");
        player.PlayerItemSet(Score, 3);
        player.PlayerItemSet(Score, 4);
        player.PlayerItemSet(Exp, 80);
        // A score of 3 doesn't change the rank, 4 does. The event for the item comes before the
        // one for the rank or level, and the handlers of the latter already read the new value.
        Assert.Equal(["Score", "Score", "rank 2", "Exp", "level 3"], events);
    }

    [Fact]
    public void Kits_can_only_be_worn_where_they_fit()
    {
        // Gives two copies of 8020, which the check for unique kits below needs.
        foreach (var kit in new[] { 8000, 8001, 8020, 8020, 8016 }) player.Reward(kit);
        // Each call breaks a single rule: no such weapon, a slot that a weapon without experience
        // doesn't have yet, a kit that isn't owned, and a kit for other weapons. None of them may
        // leave an entry behind.
        Assert.Equal(ErrCode.PLAYER_PARAM_ID_ERROR, player.WearKit(0, 0, 8000));
        Assert.Equal(ErrCode.PLAYER_KIT_SLOT_LIMIT, player.WearKit(1, 304, 8000));
        Assert.Equal(ErrCode.PLAYER_KIT_NOT_EXIST, player.WearKit(0, 304, 8002));
        Assert.Equal(ErrCode.PLAYER_KIT_WEAPON_NO_FIT, player.WearKit(0, 304, 8016));
        Assert.Empty(player.WeaponKits);

        // 30 experience raise the weapon to level 4, which opens the slots 0 to 3, so slot 4 is
        // still refused.
        player.IncreaseWeaponExp(new Dictionary<int, int> { [304] = 30 });
        Assert.Equal([0, 1, 2, 3], player.GetEmptyKitSlots(304));
        Assert.Equal(ErrCode.PLAYER_KIT_SLOT_LIMIT, player.WearKit(4, 304, 8000));
        Assert.Equal(ErrCode.ERR_NONE, player.WearKit(2, 304, 8020));
        // A second copy of a unique kit is refused in another slot, but accepted in slot 2, where
        // it takes the place of the first.
        Assert.Equal(ErrCode.PLAYER_KIT_UNIQUE, player.WearKit(0, 304, 8020));
        Assert.Equal(ErrCode.ERR_NONE, player.WearKit(2, 304, 8020));

        List<string> events = [];
        player.OnCollectionActive += (_, _, id) => events.Add($"got {id}");
        player.OnCollectionRemove += (_, _, id) => events.Add($"gave {id}");
        player.OnWeaponKitWearChanged += (_, weapon) => events.Add($"weapon {weapon}");
        Assert.Equal(ErrCode.ERR_NONE, player.WearKit(2, 304, 8000));
        // Swapping gives back the old kit before it takes the new one, and reports the weapon
        // last, once for the whole swap.
        Assert.Equal(["got 8020", "gave 8000", "weapon 304"], events);
        // The worn 8000 has left the stock, and 8016 is missing because it doesn't fit this
        // weapon.
        Assert.Equal([8020, 8020, 8001], player.GetOwnKitsByWeapon(304));
        Assert.Equal(ErrCode.ERR_NONE, player.TakeoffKit(2, 304));
        // The slot is empty by now. The kit must have returned to the stock exactly once.
        Assert.Equal(ErrCode.PLAYER_KIT_NOT_EXIST, player.TakeoffKit(2, 304));
        Assert.Equal(1, player.GetKitCount(8000));
    }

    /// <summary>
    /// The first three levels cost 6, 8 and 16 experience. 15 pays for two of them and leaves 1;
    /// 100 pays for all three and leaves 70. The 0 for weapon 302 must not count as a level gained,
    /// which the first case shows.
    /// </summary>
    [Theory]
    [InlineData(5, false, 1, 5)]
    [InlineData(6, true, 2, 0)]
    [InlineData(15, true, 3, 1)]
    [InlineData(100, true, 4, 70)]
    public void Weapons_gain_levels_with_experience(int gained, bool levelUp, int level, int left)
    {
        Assert.Equal(levelUp, player.IncreaseWeaponExp(new Dictionary<int, int> { [301] = gained, [302] = 0 }));
        Assert.Equal((level, left), (player.GetWeaponExpLevel(301), player.GetWeaponExp(301)));
    }

    [Fact]
    public void Rewards_are_owned_once_and_can_be_selected()
    {
        Assert.True(player.Reward(4003));
        // Owning a reward twice is refused, and so is the id 77 at its first try.
        Assert.False(player.Reward(4003));
        Assert.False(player.Reward(77));
        player.EquipCollection(RewardInfo.Find(4003)!);
        // 4003 is a skin of character 100. Character 110 has none selected, so its own id is
        // returned.
        Assert.Equal(4003, player.GetSelectedSkin(100));
        Assert.Equal(110, player.GetSelectedSkin(110));
        Assert.True(player.IsCollectionEquip(4003, RewardType.CharacterSkin));
        player.RemoveReward(4003);
        Assert.False(player.ExistCollection(4003));
    }

    [Fact]
    public void The_last_ten_players_and_the_last_used_emotes_are_remembered()
    {
        for (var id = 1; id <= 12; id++) player.AddRecentlyPlayer(id);
        player.AddRecentlyPlayer(7);
        // The newest comes first. Twelve ids push out 1 and 2, and adding 7 again moves it to the
        // front instead of listing it twice.
        Assert.Equal([7, 12, 11, 10, 9, 8, 6, 5, 4, 3], player.RecentlyPlayerList);

        var saved = "";
        player.OnCommonEmojiUpdate += () => saved = player.SaveCommonEmoji();
        foreach (var id in new[] { 1003, 1012, 3001, 1012, 1003 }) player.NotifyCommonEmoji(id);
        Assert.Equal("[1003,1012,3001]", saved);
        // Loading keeps the saved order but drops 1003, which is not among the active emotes or
        // animations.
        player.ActiveEmotionIds = [1012];
        player.ActiveAnimationIds = [3001];
        player.LoadCommonEmoji(saved);
        Assert.Equal([1012, 3001], player.CommonEmojiIds);
        // Damaged text must not throw. It empties the list instead of keeping the ids loaded
        // before.
        player.LoadCommonEmoji("{ damaged");
        Assert.Empty(player.CommonEmojiIds);
    }

    [Fact]
    public void Features_unlock_with_the_level()
    {
        // A limit that returns true means locked. A new player is below the needed level, and
        // level 5 lifts both limits. Game 9999 has no limit, so it counts as unlocked.
        Assert.True(FunctionLimitManager.Instance.IsRollLimit(player));
        Assert.True(FunctionLimitManager.Instance.IsGameLimit(player, 11));
        player.Level = 5;
        Assert.False(FunctionLimitManager.Instance.IsRollLimit(player));
        Assert.False(FunctionLimitManager.Instance.IsGameLimit(player, 11));
        Assert.False(FunctionLimitManager.Instance.IsGameLimit(player, 9999));
        Assert.Equal([new(FunctionType.UniqueSkill, 0), new(FunctionType.Game, 11)],
            FunctionLimitManager.Instance.GetUnlocksAt(LimitCondition.Level, 2));
    }

    [Fact]
    public void Modes_are_listed_in_the_order_in_which_they_unlock_unless_they_ask_for_a_later_place()
    {
        var modes = new GameManager();
        foreach (var (id, order) in new[] { (9999, 500), (12, 1), (11, 2) })
            modes.GameInfoDict[id] = new GameInfo { ClassId = id, ShowOrder = order };
        // Game 11 comes before 12 despite its larger ShowOrder, because it unlocks earlier. The
        // order of 500 puts 9999 last.
        Assert.Equal([11, 12, 9999], modes.GameInfoList.Select(mode => mode.ClassId));
    }
}
