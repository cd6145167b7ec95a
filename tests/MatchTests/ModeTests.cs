using System.Numerics;
using Client;
using Common;
using Engine;
using KeelNetClient;
using MatchTests.World;

namespace MatchTests;

/// <summary>What players see of the modes that have more to show than two scores.</summary>
public class ModeTests : MatchTest
{
    int count;

    /// <summary>Enters a match in which the toys named before a stroke are on the first side, and so on.</summary>
    void Play(int mode, string sides, params SampleMatch.Thing[] things)
    {
        var toys = sides.Split('|').SelectMany((names, side) => names.Split(' ').Select(name => new SampleMatch.Toy { ClassId = 110, Name = name, Faction = side, Pos = new(count++ % 5, 0, 4 + side) }));
        var match = new SampleMatch { Mode = mode, Toys = [.. toys], Things = [.. things] };
        match.Enter();
        Scenes.Load(match.Scene);
        Run(4 * Frame);
    }

    static void Tell<T>(GameMessageData data) where T : MsgGameBase, new()
    {
        data.NowTime = TimeManager.Instance.GetTime();
        new T().OnMessage(new NetMessage(0, data: data));
    }

    static MyCharacter Named(string name) => MyGame.Instance!.myCharacters.Find(toy => toy.Name == name)!.MyCharacter!;
    static IEnumerable<T> All<T>() where T : Component => Scenes.Roots.SelectMany(root => root.GetAllBelow<T>());
    static string? NameOf(int id) => (Game.GetEntity(id) as CharacterEntity)?.Name;

    void KnockOut(string name)
    {
        Named(name).myActionAgent.DoAction(Record(new DieActionEntity { UseDefAnimation = true }));
        Run(Frame);
    }

    [Fact]
    public void However_long_all_have_waited_the_garden_begins_by_day_and_night_falls_in_its_time()
    {
        var match = new SampleMatch { Mode = 13, Played = -1, Toys = [new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 110, Name = "Ben", Faction = 1 }] };
        match.Enter();
        Scenes.Load(match.Scene);
        Run(8);
        var scene = (MyGameFreeFight)MyGame.Instance!;
        Assert.False(scene.IsNight);
        Tell<MsgGameWaitEnd>(new GameMessageData());
        Run(scene.Game!.InfoFreeFight.DayTime - 1);
        Assert.False(scene.IsNight);
        Run(2);
        Assert.True(scene.IsNight);
    }

    [Fact]
    public void The_toy_box_has_its_bar_from_the_first_second_and_each_wave_is_called_out_and_counted_in_the_language_of_the_moment()
    {
        Play(14, "Ann Ben");
        var (shout, clock) = (Scenes.Find<Shout>(inactiveToo: true)!, Scenes.Find<MatchClock>()!.Obj.Find("Target")!.Get<Text>()!);
        Assert.Equal((true, 1f, false), (All<AttachEntityHpSpriteUI>().Single().Obj.ActiveInTree, All<AttachEntityHpSpriteUI>().Single().mySlider.value, shout.Obj.Active));
        Assert.Equal("Wave 1 of 8", clock.Content);
        Tell<MsgMonsterDefenceBatch>(new MonsterDefenceBatchMsg { BatchIndex = 2 });
        Assert.Equal((true, "Wave 3: here they come!", "Wave 3 of 8"), (shout.Obj.ActiveInTree, shout.myWords.Content, clock.Content));
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal("第3波，共8波", clock.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_server_can_tell_how_many_monsters_each_has_knocked_out()
    {
        Play(14, "Ann Ben");
        var (game, told) = ((GameMonsterDefence)MeManager.MainGame!, new List<string>());
        game.OnMonsterKillDataAdd += data => told.Add($"+{data.KillCount}");
        game.OnMonsterKillDataUpdate += data => told.Add($"{data.KillCount}");
        game.OnMonsterKillDataRemove += id => told.Add($"-{id}");
        static MonsterKillData Kills(int count) => new() { CharacterId = 7, KillCount = count };
        Tell<MsgMonsterKillDataAdd>(new MonsterKillDataAddMsg { Data = Kills(1) });
        Tell<MsgMonsterKillDataAdd>(new MonsterKillDataAddMsg { Data = Kills(5) });
        Tell<MsgMonsterKillDataUpdate>(new MonsterKillDataUpdateMsg { Data = Kills(2) });
        Assert.Equal(2, game.MonsterKillRecorder.GetGameData(7)!.KillCount);
        Tell<MsgMonsterKillDataRemove>(new MonsterKillDataRemoveMsg { Id = 7 });
        Assert.Null(game.MonsterKillRecorder.GetGameData(7));
        Assert.Equal(["+1", "2", "-7"], told);
    }

    [Fact]
    public void Bouts_are_counted_a_draw_is_only_told_and_all_start_whole_again()
    {
        Play(15, "Ann Ben|Cat Dan");
        var panel = Scenes.Find<ArenaScorePanel>(inactiveToo: true)!;
        var told = new List<string>();
        BattleMsgManager.Instance!.OnShowMsg += (text, _) => told.Add(text()!);
        Tell<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Assert.False(panel.Obj.Active);
        Assert.Equal(LanguageManager.Instance.GetText("msg_draw"), Assert.Single(told));

        Tell<MsgFactionScoreUpdate>(new FactionScoreUpdateMsg { Faction = 0, Score = 1 });
        Tell<MsgEndMatch>(new GameMatchEndMsg { Winner = 0 });
        Run(1.9);
        Assert.True(panel.Obj.Active);
        Run(0.2);
        Assert.Equal((false, "1", "0"), (panel.Obj.Active, panel.mySelfScore.Content, panel.myEnermyScore.Content));

        KnockOut("Ann");
        var (me, watching) = (Named("Ann"), Scenes.Find<ArenaObserveUI>(inactiveToo: true)!);
        me.SetHp(0);
        var wasWatching = watching.Obj.Active;
        Tell<MsgResetMatch>(new ResetMatchMsg { CharacterList = [me.myEntity!.Id], PosList = [new(2, 0, -4)], RotList = [Quaternion.Identity] });
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((true, false, false), (wasWatching, watching.Obj.Active, panel.Obj.Active));
        Assert.Equal((CharacterEntity.FullHp, false), (me.GetHp(), me.myActionAgent.IsCurrentDie));
        Assert.True(Vector3.Distance(me.Obj.Position, new(2, 0, -4)) < 0.5f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void While_the_shops_are_open_the_middle_plate_counts_and_a_stand_tells_once_how_one_buys()
    {
        Play(15, "Ann Ben|Cat Dan");
        var (clock, shout) = (Scenes.Find<ShopClock>()!, Scenes.Find<Shout>(inactiveToo: true)!);
        var stand = Scenes.Find<AutoStore>()!;
        ((AutoStoreInTypeEntity)stand.myStoreEntity!).GoodsClassId = 301;
        Me.SetPosition(stand.Obj.Position + new Vector3(0, 0, 1.5f));
        Tell<MsgGameHeldSince>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(2.5);
        Assert.Equal((true, false, "8"), (clock.myShops.Active, clock.myFight.Active, clock.mySeconds.Content));
        Assert.Equal(LanguageManager.Instance.GetText("shop_hint"), All<AttachExpMessageUI>().Single().Message);
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((false, true, "Fight!"), (clock.myShops.Active, clock.myFight.Active, shout.myWords.Content));
        Run(6);
        Tell<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Tell<MsgGameHeldSince>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(Frame);
        Assert.Empty(All<AttachExpMessageUI>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_bout_that_nobody_has_won_counts_its_last_seconds_and_says_why()
    {
        Play(15, "Ann Ben|Cat Dan");
        var clock = Scenes.Find<HealthClock>()!;
        var told = new List<string>();
        BattleMsgManager.Instance!.OnShowMsg += (text, _) => told.Add(text()!);
        Tell<MsgGameStartMatch>(new GameMessageData { NowTime = TimeManager.Instance.GetTime() });
        Run(39.5);
        Assert.Equal((false, true, 0), (clock.myDecision.Active, clock.myFight.Active, told.Count));
        Run(1.1);
        Assert.Equal((true, false, "10"), (clock.myDecision.Active, clock.myFight.Active, clock.mySeconds.Content));
        // The server's word may come a little later.
        Run(12);
        Assert.Equal((false, true), (clock.myDecision.Active, clock.myFight.Active));
        Assert.Equal([LanguageManager.Instance.GetText("msg_health_decides")], told);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_out_watches_friends_that_still_play_and_enemies_only_when_there_are_none()
    {
        Play(15, "Ann Ben Cat|Dan Eve");
        KnockOut("Ann");
        var watching = Scenes.Find<ArenaObserveUI>()!;
        var seen = new List<string?>();
        void Tap()
        {
            UGUIEventListener.Get(watching.Obj).PointerPressed(new());
            UGUIEventListener.Get(watching.Obj).PointerReleased(new());
            seen.Add(NameOf(watching.myObserveId));
        }
        seen.Add(NameOf(watching.myObserveId));
        Tap();
        KnockOut("Cat");
        // There is nobody but him who is watched already; the next tap finds him again.
        Tap();
        Tap();
        Tap();
        KnockOut("Ben");
        Tap();
        Named("Eve").myActionAgent.DoAction(Record(new StatusActionEntity { ActionType = MyActionType.Offline, Time = -1 }));
        Tap();
        Tap();
        Assert.Equal(["Ben", "Cat", "Ben", null, "Ben", "Dan", null, "Dan"], seen);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_is_out_watches_people_before_robots()
    {
        Play(15, "Ann Ben Cat|Dan");
        Named("Ben").myCharacterEntity!.IsRobot = true;
        KnockOut("Ann");
        Assert.Equal("Cat", NameOf(Scenes.Find<ArenaObserveUI>()!.myObserveId));
    }

    [Fact]
    public void What_was_going_on_when_one_was_knocked_out_goes_on()
    {
        Play(15, "Ann Ben|Cat Dan");
        var (feed, spray) = (BattleMsgPanel.Instance!, Scenes.Find<SprayBtn>()!.myButton);
        spray.Click();
        void Call() => Tell<MsgGameVoiceMsg>(new GameVoiceMsg { CharacterId = Named("Ben").myEntity!.Id, MsgType = VoiceMsgType.Help });
        Call();
        Run(1);
        BagPanel.Instance!.ShowTip(503);
        KnockOut("Ann");
        Call();
        Run(1);
        Assert.True(Scenes.Find<GameVoiceMsgPanel>()!.myMsg.ActiveInTree);
        BattleMsgManager.Instance!.ShowMsg("news");
        Run(5);
        Assert.Equal((true, "news"), (feed.myBackground.ActiveInTree, feed.myText.Content));
        Named("Ann").myActionAgent.EndActionByType(MyActionType.Die, isBreak: true);
        Run(Frame);
        Assert.True(spray.Interactable && spray.Obj.ActiveInTree);
        Assert.False(BagPanel.Instance.myTipObject.Active);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_card_of_a_knock_out_comes_under_the_window_that_somebody_uses()
    {
        Play(10, "Ann Cat|Ben");
        WindowManager.Instance.Popup("SettingPanel");
        KnockOut("Ann");
        Assert.Equal((true, "SettingPanel"), (WindowManager.Instance.IsWindowPopup(WindowName.ME_RELIVE_PANEL), WindowManager.Instance.GetTopWindow()!.Obj.Name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_waiting_match_has_a_seat_for_each_who_can_take_part()
    {
        new SampleMatch { Mode = 14, Played = -1, Toys = [new() { ClassId = 110, Name = "Ann" }] }.Enter();
        Scenes.Load("Match");
        Run(4 * Frame);
        Assert.Equal(4, Scenes.Find<GamePrepareUI>()!.mySeatList.Count(seat => seat.Obj.Parent!.Parent!.ActiveInTree));
    }

    [Fact]
    public void A_match_counts_down_from_the_seconds_that_are_left()
    {
        new SampleMatch { Mode = 10, Played = -1, Toys = [new() { ClassId = 110, Name = "Ann" }] }.Enter();
        Scenes.Load("Match");
        Run(4 * Frame);
        Tell<MsgWaitCountDown>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Assert.Equal("10", Scenes.Find<GamePrepareUI>()!.myCountdownUI.myText.Content);
        Run(1.1);
        Assert.Equal("9", Scenes.Find<GamePrepareUI>()!.myCountdownUI.myText.Content);
    }

    [Fact]
    public void A_toy_that_the_player_gets_during_the_match_has_his_gauges()
    {
        Play(10, "Ann|Ben");
        var toy = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(120)!;
        (toy.Id, toy.Name, toy.IsPlayer, toy.PlayerID, toy.ActionHandler) = (500, "Ann", true, MeManager.MainPlayer!.Id, new ActionHandlerCharacter());
        Tell<MsgMeCharacterCreate>(new EntityAppearMsg { Entity = toy });
        Run(Frame);
        Assert.Equal([toy, toy], [All<CharacterEnegyUI>().Single().myCharacter!.myCharacterEntity, All<AttachBattleEffectUI>().Single().myCharacter!.myCharacterEntity]);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_will_fly_together_sit_together()
    {
        new SampleMatch { Mode = 17, Played = -1, Toys = [new() { ClassId = 110, Name = "Ann", Faction = 1 }, new() { ClassId = 120, Name = "Ben" }, new() { ClassId = 130, Name = "Cat", Faction = 1 }] }.Enter();
        Scenes.Load("MatchVudur");
        Run(4 * Frame);
        var seats = Scenes.Find<GamePrepareUI>()!.mySeatList;
        Assert.Equal([110, 130, 120], seats.Where(seat => seat.Obj.Active).Select(seat => Game.EntityDict.Values.Single(toy => Resources.Find<Sprite>(toy.Info.Icon) == seat.Sprite).Info.ClassId));
        Assert.Equal(16, seats.Count);
    }

    /// <summary>Over heads, in the table, and in what a mode adds.</summary>
    [Theory]
    [InlineData(10, "Ann Momo|Ben", 2)]
    [InlineData(13, "Ann|Momo|Ben", 3)]
    public void Names_follow_the_language(int mode, string sides, int places)
    {
        Play(mode, sides);
        int Count(string name) => All<Text>().Count(text => text.Content == name);
        var english = Count("Momo");
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal((places, 0, places), (english, Count("Momo"), Count("莫莫")));
    }

    [Fact]
    public void Whoever_has_no_toy_watches_and_can_leave()
    {
        new SampleMatch { Mode = 10, Watches = "Ben", Toys = [new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 110, Name = "Ben", Faction = 1, Pos = new(2, 0, 0) }] }.Enter();
        Scenes.Load("Match");
        Run(4 * Frame);
        var watching = GameObserveUI.Instance!;
        Assert.Equal(("Ben", Named("Ben").Obj), (NameOf(watching.myObserveId), FollowCameraController.Instance!.myObserve));
        Assert.Null(Scenes.Find<SkillPanel>());
        watching.myExitBtn.Click();
        Run(Frame);
        Assert.Null(MeManager.MainGame);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_has_watched_a_match_to_its_end_is_back_in_the_lobby()
    {
        new SampleMatch { Mode = 10, Watches = "Ben", Toys = [new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 110, Name = "Ben", Faction = 1 }] }.Enter();
        Scenes.Load("Match");
        Run(4 * Frame);
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        Run(1);
        Assert.NotNull(MeManager.MainGame);
        Run(5);
        Assert.Null(MeManager.MainGame);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_choice_closes_when_the_server_gives_the_toy()
    {
        new SampleMatch { Mode = 15, Played = -1, Toys = [new() { Name = "Ann", Chooses = true, ClassId = 110 }, new() { Name = "Ben", Chooses = true }] }.Enter();
        Scenes.Load("Match");
        Run(4 * Frame);
        var choice = Scenes.Find<ChangeCharacterPanel>()!;
        Assert.Equal((110, false), (choice.myCharacterSelector.CurrentToggle!.Obj.Get<CharacterUnit>()!.CharacterInfo.ClassId, choice.myCloseBtn.Obj.ActiveInTree));
        var mate = choice.Obj.GetAllBelow<PrepareCharacterIcon>().Single();
        var before = mate.myReadyObj.Active;
        Tell<MsgGameChangeCharacter>(new GameDulIntMsg { Val1 = MeManager.Instance.GamePlayerList[1].PlayerId, Val2 = 130 });
        Tell<MsgGameChangeCharacterEnd>(new GameIntMsg { Val = MeManager.Instance.GamePlayerList[1].PlayerId });
        Assert.False(before);

        var toy = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(110)!;
        (toy.Id, toy.Name, toy.IsPlayer, toy.PlayerID, toy.ActionHandler) = (500, "Ann", true, MeManager.MainPlayer!.Id, new ActionHandlerCharacter());
        Tell<MsgMeCharacterCreate>(new EntityAppearMsg { Entity = toy });
        Run(1);
        Assert.Null(Scenes.Find<ChangeCharacterPanel>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_clock_of_the_bomb_is_red_until_the_next_bout_and_sides_get_their_new_names()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var (clock, sides) = (Scenes.Find<GameTimePanel>()!.myCountdownUI.myText, Scenes.Find<C4PlayerPanel>()!);
        var bomb = Game.EntityDict.Values.OfType<AccessoryC4Entity>().Single().Id;
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(1.5);
        var (before, colour) = (clock.Content, clock.Colour);
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb });
        Run(0.5);
        Assert.Equal(("01:14", "25"), (before, clock.Content));
        Assert.NotEqual(colour, clock.Colour);
        // Whoever comes back hears of it later than it happened.
        ((AccessoryC4Entity)Game.GetEntity(bomb)!).ActionHandler!.Actions.Add(new CountDownActionEntity { StartTime = TimeManager.Instance.GetTime() - 10_000, Time = 25 });
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb });
        Assert.Equal("15", clock.Content);
        Tell<MsgExchangeRole>(new GameMessageData());
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal(("01:15", colour), (clock.Content, clock.Colour));
        Assert.Equal((LanguageManager.Instance.GetText("name_ct"), LanguageManager.Instance.GetText("name_t")), (sides.mySelfText.Content, sides.myEnermyText.Content));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_sign_leads_bandits_to_their_bomb_who_has_it_and_guards_to_a_bath_and_everybody_to_where_it_ticks()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var (sign, bomb) = (Scenes.Find<BombPointerUI>()!.mySideUI, Game.EntityDict.Values.OfType<AccessoryC4Entity>().Single());
        string? Goal()
        {
            Run(2 * Frame);
            return sign.myFollow?.Get<MyGameObject>()!.GetType().Name;
        }
        bomb.OwnerId = Named("Ann").myEntity!.Id;
        var carried = Goal();
        bomb.OwnerId = Named("Ben").myEntity!.Id;
        var others = Goal();
        bomb.OwnerId = 0;
        Tell<MsgExchangeRole>(new GameMessageData());
        var guard = Goal();
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Assert.Equal((nameof(C4RegionObject), nameof(AccessoryC4), nameof(C4RegionObject), nameof(AccessoryC4)), (carried, others, guard, Goal()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_sign_leads_to_a_free_star_or_else_to_an_enemy_who_has_one()
    {
        Play(12, "Ann Cat|Ben Dan", new SampleMatch.Thing { ClassId = 561, Name = "Star" });
        var sign = Scenes.Find<StarPointerUI>()!.mySideUI;
        Run(2 * Frame);
        Assert.Equal(561, sign.myFollow!.Get<MyGameObject>()!.myClassId);
        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = sign.myFollow.Get<MyGameObject>()!.myEntity!.Id });
        foreach (var name in (string[])["Cat", "Dan"]) Tell<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = new() { CharacterId = Named(name).myEntity!.Id, StarCount = 1 } });
        Run(2 * Frame);
        Assert.Equal(Named("Dan").Obj, sign.myFollow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_empty_hands_are_led_to_a_weapon()
    {
        // Beside her: crates lie anywhere on the island.
        Play(17, "Ann|Ben", new SampleMatch.Thing { ClassId = 301, Name = "Pan", Pos = new(0, 0, 3.5f) });
        Run(2 * Frame);
        var pan = Scenes.Find<WeaponPointerUI>()!.mySideUI.myFollow!.Get<Weapon>()!;
        Me.myEquipAgent.myWeapon = pan;
        Run(2 * Frame);
        Assert.Equal((301, null), (pan.myClassId, Scenes.Find<WeaponPointerUI>()!.mySideUI.myFollow));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_prices_of_a_store_follow_the_coins_and_each_opening_sells_under_the_number_of_its_store()
    {
        Play(18, "Ann|Ben");
        var stores = Game.EntityDict.Values.OfType<ManualStoreEntity>().Where(store => store.Info.ClassId == 804).ToArray();
        var me = MeManager.MainCharacterEntity!;
        me.Money = 5;
        Tell<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[0].Id, GoodsList = [308, 302] });
        var icons = All<GoodsIcon>().ToArray();
        bool[] Payable() => [.. icons.Select(icon => icon.myPrice.Colour == icon.myEnableColor)];
        var poor = Payable();
        Tell<MsgAddMoney>(new AddMoneyMsg { EntityId = me.Id, Money = 1 });
        Assert.Equal([true, false, true, true], [.. poor, .. Payable()]);
        Tell<MsgBuy>(new BuyMsg { CharacterId = me.Id, EntityId = stores[0].Id, GoodsId = 308, Money = 5 });
        Assert.Equal((1, false, false), (me.Money, Payable()[0], Payable()[1]));

        Tell<MsgLeaveStore>(new StoreMenuMsg { StoreId = stores[0].Id });
        Tell<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[1].Id, GoodsList = [513] });
        Run(Frame);
        Assert.Equal(stores[1].Id, Assert.Single(All<GoodsIcon>()).myStoreID);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Wealth_counts_what_is_worn_and_the_richest_who_still_plays_is_on_the_map()
    {
        Play(13, "Ann|Ben|Cat", new SampleMatch.Thing { ClassId = 1030, Name = "Hat" });
        var (recorder, hat) = (Scenes.Find<CharacterMoneyRecorder>()!, Game.EntityDict.Values.OfType<AccessoryEntity>().Single());
        string Ranks() => string.Concat(recorder.RankList.Select(toy => toy.Name[0]));
        // Of equal ones the last comes first.
        var ranks = new List<string> { Ranks() };
        Tell<MsgAddMoney>(new AddMoneyMsg { EntityId = Named("Ben").myEntity!.Id, Money = 2 });
        ranks.Add(Ranks());
        Named("Ann").myCharacterEntity!.AccessoryList.Add(hat.Id);
        recorder.UpdateRank();
        ranks.Add(Ranks());
        KnockOut("Ann");
        Assert.Equal(["CBA", "BCA", "ABC", "Ben"], [.. ranks, recorder.GetTop1Alive()!.Name]);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(12, 0, nameof(MinimapStarPoint))]
    [InlineData(14, 210, $"{nameof(GlobalMiniMapPoint)} {nameof(MiniMapMonsterPoint)}")]
    [InlineData(18, 1009, nameof(MiniMapC4Point))]
    [InlineData(18, 1010, "")]
    [InlineData(24, 0, nameof(MiniMapNoviceTrainingOutGatePoint))]
    public void What_a_mode_is_about_is_on_the_map_of_those_who_may_know(int mode, int thing, string points)
    {
        Play(mode, "Ann|Ben", thing == 0 ? [] : [new() { ClassId = thing, Name = "Thing", Pos = new(3, 0, 3) }]);
        if (mode == 12) Tell<MsgGameStarCompleteUpdate>(new CharacterStarCompleteUpdateMsg { CharacterId = Named("Ben").myEntity!.Id });
        Run(2 * Frame);
        Assert.Equal(points, string.Join(' ', MiniMapUI.Instance!.PtList.Where(point => point.Obj.Active && point is not MiniMapNormalPoint).Select(point => point.GetType().Name).Order()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_pairs_are_counted_who_are_left_and_one_jumps_while_one_rides()
    {
        Play(17, "Ann Ben|Cat Dan", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var (hud, jump) = (Scenes.Find<VudurUI>()!, Scenes.Find<PlaneDropBtn>()!.myContent);
        var (plane, me) = (Game.EntityDict.Values.OfType<PlaneEntity>().Single(), Named("Ann"));
        (plane.StartPos, plane.EndPos) = (Vector3.Zero, new(40, 0, 0));
        var ride = Record(new RidePlaneActionEntity { PlaneId = plane.Id });
        // Something else may come before the ride.
        me.myActionAgent.DoAction(Walk(me, new(1, 0, 0)));
        var shown = new List<bool> { jump.Active };
        me.myActionAgent.DoAction(ride);
        shown.Add(jump.Active);
        Assert.Equal([me.myEntity!.Id], plane.CharacterList);
        // One sees who jumps with whom.
        Assert.True(All<AttachNameUI>().Single(name => name.myCharacter == me).Obj.ActiveInTree);
        Run(2 * Frame);
        Assert.Equal(Named("Ben").Obj, Scenes.Find<PartnerPointerUI>()!.mySideUI.myFollow);
        me.myActionAgent.EndActionByCookie(ride.Cookie);
        shown.Add(jump.Active);
        Assert.Equal([false, true, false], shown);
        Assert.Empty(plane.CharacterList);

        var left = new List<string>();
        foreach (var name in new[] { "Ben", "Cat", "Dan" })
        {
            KnockOut(name);
            left.Add(hud.myLeftPlayerText.Content);
        }
        Named("Cat").myActionAgent.EndActionByType(MyActionType.Die, isBreak: true);
        Run(Frame);
        left.Add(hud.myLeftPlayerText.Content);
        Assert.Equal(["2", "2", "1", "2"], left);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_fog_closes_from_where_the_last_step_was_going()
    {
        Play(17, "Ann|Ben");
        var (scene, game) = ((MyGameVudur)MyGame.Instance!, (GameVudur)Game);
        var now = TimeManager.Instance.GetTime();
        scene.SetStep(0, now - 50_000, new(10, 0, 0));
        Run(Frame);
        var half = (scene.Radius, scene.Center.X);
        scene.SetStep(1, now, new(0, 0, 0));
        Run(Frame);
        Assert.Equal((36, 5), ((int)MathF.Round(half.Radius), (int)MathF.Round(half.X)));
        Assert.Equal((game.InfoVudur.PosionRadius[0], 10), (scene.Radius, scene.Center.X));

        // Nobody shall think that it has gone.
        scene.SetStep(game.InfoVudur.PosionRadius.Count - 1, now - 50_000, Vector3.Zero);
        Run(1);
        Assert.Equal((true, true, game.InfoVudur.PosionRadius[^1]), (scene.myEnd, scene.myPosionObj!.Active, scene.Radius));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_patrol_turns_at_both_ends_and_ends_its_hurry()
    {
        var track = AnimationManager.Instance.GetAnimationData("line")!;
        var info = new PatrolSkillInfo { ClassId = 9001, AnimationTrackName = "line", Speed = 1, RushSpeed = 2, LoopType = PatrolSkillInfo.PartolType.Pingpong };
        Play(10, "Ann|Ben");
        var thing = new SceneObject("patrol").Add<PatrolSkillObject>();
        thing.myRushTriggerPrefab = Templates.Find("Bundles/Prefabs/Trigger/Rush");
        thing.myEntity = new PatrolSkillEntity { Info = info, StartTime = TimeManager.Instance.GetTime(), StartForward = true };
        thing.DoStart();
        var total = track.GetTotalTime();
        Vector3 At(float time)
        {
            track.Sample(time, out var pos, out _, out _);
            return pos;
        }
        Run(total * 1.25);
        Assert.True(Vector3.Distance(At(total * 0.75f), thing.Obj.Position) < 0.6f);
        thing.Move(TimeManager.Instance.GetTime(), 0, true, rush: true);
        Run(total * 0.25);
        Assert.True(Vector3.Distance(At(total * 0.5f), thing.Obj.Position) < 0.6f);
        var hurry = All<TriggerInfo>().Count();
        thing.Move(TimeManager.Instance.GetTime(), 0, true, rush: false);
        Run(3);
        Assert.True(All<TriggerInfo>().Count() < hurry);
    }
}
