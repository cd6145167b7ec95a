using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>What players see of the modes that have more to show than two scores.</summary>
public class ModeTests : MatchTest
{
    /// <summary>Enters a match in which the toys named before a stroke are on the first side, and so on.</summary>
    void Play(int mode, string sides, params SampleMatch.Thing[] things) =>
        EnterSample(new SampleMatch { Mode = mode, Toys = Toys(sides), Things = [.. things] });

    /// <summary>The same, while all still wait for the beginning.</summary>
    void Await(int mode, string sides) => EnterSample(new SampleMatch { Mode = mode, Played = -1, Toys = Toys(sides) });

    static List<SampleMatch.Toy> Toys(string sides)
    {
        var toys = new List<SampleMatch.Toy>();
        foreach (var (side, names) in sides.Split('|').Index())
            foreach (var name in names.Split(' '))
                toys.Add(new() { ClassId = 110, Name = name, Faction = side, Pos = new(toys.Count % 5, 0, 4 + side) });
        return toys;
    }

    /// <summary>The server gives the player a toy.</summary>
    CharacterEntity Receive(int classId)
    {
        var toy = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(classId)!;
        (toy.Id, toy.Name) = (500, "Ann");
        (toy.IsPlayer, toy.PlayerID) = (true, MeManager.MainPlayer!.Id);
        toy.ActionHandler = new ActionHandlerCharacter();
        Tell<MsgMeCharacterCreate>(new EntityAppearMsg { Entity = toy });
        Run(Frame);
        return toy;
    }

    static MyCharacter Named(string name) => MyGame.Instance!.myCharacters.Find(toy => toy.Name == name)!.MyCharacter!;
    static string? NameOf(int id) => Game.Find<CharacterEntity>(id)?.Name;

    void KnockOut(string name, string? by = null)
    {
        var killer = by == null ? null : new SourceInfo(Named(by).myEntity!.Id);
        Do(Named(name), new DieActionEntity { UseDefAnimation = true, SourceInfo = killer });
        Run(Frame);
    }

    [Fact]
    public void However_long_all_have_waited_the_garden_begins_by_day_and_night_falls_in_its_time()
    {
        Await(13, "Ann|Ben");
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
        var shout = Scenes.Find<Shout>(inactiveToo: true)!;
        var clock = Scenes.Find<MatchClock>()!.Obj.Find("Target")!.Get<Text>()!;
        Assert.Equal(1, Assert.Single(Scenes.All<AttachEntityHpSpriteUI>()).mySlider.value);
        Assert.False(shout.Obj.Active);
        Assert.Equal("Wave 1 of 8", clock.Content);
        Tell<MsgMonsterDefenceBatch>(new MonsterDefenceBatchMsg { BatchIndex = 2 });
        Assert.Equal((true, "Wave 3: here they come!", "Wave 3 of 8"), (shout.Obj.ActiveInTree, shout.myWords.Content, clock.Content));
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal("第3波，共8波", clock.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_loses_the_toy_box_sees_who_has_tidied_it_away()
    {
        Play(14, "Ann Ben", new SampleMatch.Thing { ClassId = 210, Name = "Thief", Pos = new(1, 0, 1) },
            new SampleMatch.Thing { ClassId = 210, Name = "Late", Pos = new(8, 0, 5) });
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        var thief = Game.GetEntities<CharacterEntity>().First(toy => toy.Info.ClassId == 210);
        Assert.Equal(thief.MyCharacter!.Obj, FollowCameraController.Instance!.myObserve);
    }

    [Fact]
    public void A_server_can_tell_how_many_monsters_each_has_knocked_out()
    {
        Play(14, "Ann Ben");
        var game = (GameMonsterDefence)MeManager.MainGame!;
        var told = new List<string>();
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
        var me = Named("Ann");
        var watching = Scenes.Find<ArenaObserveUI>(inactiveToo: true)!;
        me.SetHp(0);
        var wasWatching = watching.Obj.Active;
        var start = new Vector3(2, 0, -4);
        Tell<MsgResetMatch>(new ResetMatchMsg { CharacterList = [me.myEntity!.Id], PosList = [start], RotList = [Quaternion.Identity] });
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((true, false, false), (wasWatching, watching.Obj.Active, panel.Obj.Active));
        Assert.Equal((CharacterEntity.FullHp, false), (me.GetHp(), me.myActionAgent.IsCurrentDie));
        Assert.True(Vector3.Distance(me.Obj.Position, start) < 0.5f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_still_ran_as_a_bout_ended_stands_at_his_place_before_the_next()
    {
        Play(15, "Ann Ben|Cat Dan");
        var friend = Named("Ben");
        Do(friend, new MoveActionEntity { StartPos = friend.Obj.Position, Dir = -Vector3.UnitZ, Speed = 3 * Formula.FLOAT_SCALE });
        Run(0.3);
        var start = friend.Obj.Position;
        Tell<MsgResetMatch>(new ResetMatchMsg
        {
            CharacterList = [friend.myEntity!.Id], PosList = [start], RotList = [Quaternion.Identity],
        });
        Run(1);
        Assert.Equal((start, false), (friend.Obj.Position, friend.myAnimationController.myAnimator.GetBool("run")));
    }

    [Fact]
    public void While_the_shops_are_open_the_middle_plate_counts_and_a_stand_tells_once_how_one_buys()
    {
        Play(15, "Ann Ben|Cat Dan");
        var (clock, shout) = (Scenes.Find<ShopClock>()!, Scenes.Find<Shout>(inactiveToo: true)!);
        var stand = Scenes.Find<AutoStore>()!;
        ((AutoStoreInTypeEntity)stand.myStoreEntity!).GoodsClassId = 301;
        Me.SetPosition(stand.Obj.Position + new Vector3(0, 0, 1.5f));
        Tell<MsgGamePhaseStartTime>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(2.5);
        Assert.Equal((true, false, "8"), (clock.myShops.Active, clock.myFight.Active, clock.mySeconds.Content));
        Assert.Equal(LanguageManager.Instance.GetText("shop_hint"), Scenes.All<AttachExpMessageUI>().Single().Message);
        // Whoever runs away has read it.
        Me.SetPosition(-Me.Obj.Position);
        Run(2 * Frame);
        Assert.Empty(Scenes.All<AttachExpMessageUI>());
        Me.SetPosition(stand.Obj.Position + new Vector3(0, 0, 1.5f));
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((false, true, "Fight!"), (clock.myShops.Active, clock.myFight.Active, shout.myWords.Content));
        Run(6);
        Tell<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Tell<MsgGamePhaseStartTime>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(Frame);
        Assert.Empty(Scenes.All<AttachExpMessageUI>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_bout_that_nobody_has_won_counts_its_last_seconds_and_says_why()
    {
        Play(15, "Ann Ben|Cat Dan");
        var clock = Scenes.Find<HealthDecisionClock>()!;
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
        var seen = new List<string?> { NameOf(watching.myObserveId) };
        Tap();
        KnockOut("Cat");
        // There is nobody but him who is watched already; the next tap finds him again.
        Tap();
        Tap();
        Tap();
        KnockOut("Ben");
        Tap();
        Do(Named("Eve"), MyActionType.Offline);
        Tap();
        // Whoever has no mouse presses Enter.
        WindowManager.Instance.Submitted();
        seen.Add(NameOf(watching.myObserveId));
        Assert.Equal(["Ben", "Cat", "Ben", null, "Ben", "Dan", null, "Dan"], seen);
        Assert.Empty(Errors);

        void Tap()
        {
            UGUIEventListener.Get(watching.Obj).PointerPressed(new());
            UGUIEventListener.Get(watching.Obj).PointerReleased(new());
            seen.Add(NameOf(watching.myObserveId));
        }
    }

    [Fact]
    public void Who_is_out_reads_who_did_it_and_watches_people_before_robots()
    {
        Play(15, "Ann Ben Cat|Dan");
        Named("Ben").myCharacterEntity!.IsRobot = true;
        KnockOut("Ann", by: "Dan");
        var watching = Scenes.Find<ArenaObserveUI>()!;
        Assert.Equal("Knocked out by Dan", watching.myNameText!.Layout.PlainText);
        Assert.Equal("Cat", NameOf(watching.myObserveId));
        Run(watching.mySwitchCameraTime + 0.1);
        Assert.Equal("Watching Cat", watching.myNameText.Layout.PlainText);
    }

    [Fact]
    public void What_was_going_on_when_one_was_knocked_out_goes_on()
    {
        Play(15, "Ann Ben|Cat Dan");
        var feed = BattleMsgPanel.Instance!;
        var spray = Scenes.Find<SprayBtn>()!.myButton;
        spray.Click();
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

        void Call() => Tell<MsgGameVoiceMsg>(new GameVoiceMsg { CharacterId = Named("Ben").myEntity!.Id, MsgType = VoiceMsgType.Help });
    }

    [Fact]
    public void The_card_of_a_knock_out_comes_under_the_window_that_somebody_uses()
    {
        Play(10, "Ann Cat|Ben");
        WindowManager.Instance.Popup("SettingPanel");
        KnockOut("Ann");
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.ME_RELIVE_PANEL));
        Assert.Equal("SettingPanel", WindowManager.Instance.GetTopWindow()!.Obj.Name);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_waiting_match_has_a_seat_for_each_who_can_take_part()
    {
        Await(14, "Ann");
        Assert.Equal(4, Scenes.Find<GamePrepareUI>()!.mySeatList.Count(seat => seat.Obj.Parent!.Parent!.ActiveInTree));
    }

    [Fact]
    public void A_match_counts_down_from_the_seconds_that_are_left()
    {
        Await(10, "Ann");
        var countdown = Scenes.Find<GamePrepareUI>()!.myCountdownUI.myText;
        Tell<MsgWaitCountDown>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Assert.Equal("10", countdown.Content);
        Run(1.1);
        Assert.Equal("9", countdown.Content);
    }

    [Fact]
    public void A_toy_that_the_player_gets_during_the_match_has_his_gauges()
    {
        Play(10, "Ann|Ben");
        var toy = Receive(120);
        Assert.Same(toy, Assert.Single(Scenes.All<CharacterEnegyUI>()).myCharacter!.myCharacterEntity);
        Assert.Same(toy, Assert.Single(Scenes.All<AttachBattleEffectUI>()).myCharacter!.myCharacterEntity);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_knock_out_while_the_own_toy_is_hidden_keeps_no_later_one_from_its_sign()
    {
        Play(10, "Ann|Ben");
        var signs = Scenes.Find<AttachBattleEffectUI>()!;
        var away = Do(Named("Ann"), new DisableActionEntity());
        BattleMsgManager.Instance!.ShowBattleEffect(revenge: false, killBig: false, 1);
        Named("Ann").myActionAgent.EndActionByCookie(away.Cookie);
        BattleMsgManager.Instance.ShowBattleEffect(revenge: true, killBig: false, 1);
        Run(1);
        Assert.True(signs.RevengeEffect.Active);
    }

    [Fact]
    public void Who_will_fly_together_sit_together()
    {
        SampleMatch.Toy ann = new() { ClassId = 110, Name = "Ann", Faction = 1 }, ben = new() { ClassId = 120, Name = "Ben" };
        EnterSample(new SampleMatch { Mode = 17, Played = -1, Toys = [ann, ben, new() { ClassId = 130, Name = "Cat", Faction = 1 }] });
        var seats = Scenes.Find<GamePrepareUI>()!.mySeatList;
        Assert.Equal([110, 130, 120], seats.Where(seat => seat.Obj.Active).Select(Sits));
        Assert.Equal(16, seats.Count);

        static int Sits(Image seat) =>
            Game.EntityDict.Values.Single(toy => Resources.Find<Sprite>(toy.Info.Icon) == seat.Sprite).Info.ClassId;
    }

    /// <summary>Over heads, in the table, and in what a mode adds.</summary>
    [Theory]
    [InlineData(10, "Ann Momo|Ben", 2)]
    [InlineData(13, "Ann|Momo|Ben", 3)]
    public void Names_follow_the_language(int mode, string sides, int places)
    {
        Play(mode, sides);
        int Count(string name) => Scenes.All<Text>().Count(text => text.Content == name);
        var english = Count("Momo");
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal((places, 0, places), (english, Count("Momo"), Count("莫莫")));
    }

    [Fact]
    public void Whoever_has_no_toy_watches_and_can_leave()
    {
        EnterSample(new SampleMatch { Mode = 10, Watches = "Ben", Toys = Toys("Ann|Ben") });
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
        List<SampleMatch.Toy> toys = [new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 110, Name = "Ben", Faction = 1 }];
        EnterSample(new SampleMatch { Mode = 10, Watches = "Ben", Toys = toys }, 4 * Frame);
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
        SampleMatch.Toy ann = new() { Name = "Ann", Chooses = true, ClassId = 110 }, ben = new() { Name = "Ben", Chooses = true };
        EnterSample(new SampleMatch { Mode = 15, Played = -1, Toys = [ann, ben] });
        var choice = Scenes.Find<ChangeCharacterPanel>()!;
        Assert.Equal(110, choice.myCharacterSelector.CurrentToggle!.Obj.Get<CharacterUnit>()!.CharacterInfo.ClassId);
        Assert.False(choice.myCloseBtn.Obj.ActiveInTree);
        Assert.False(choice.Obj.FindAllInChildren<PrepareCharacterIcon>().Single().myReadyObj.Active);
        var mate = MeManager.Instance.GamePlayerList[1].PlayerId;
        Tell<MsgGameChangeCharacter>(new GameDulIntMsg { Val1 = mate, Val2 = 130 });
        Tell<MsgGameChangeCharacterEnd>(new GameIntMsg { Val = mate });

        Receive(110);
        Run(1);
        Assert.Null(Scenes.Find<ChangeCharacterPanel>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_is_told_to_wait_for_somebody_who_has_left()
    {
        Await(15, "Ann|Ben");
        var state = Scenes.Find<GamePrepareUI>()!.myStateText;
        var ben = MeManager.Instance.GamePlayerList.Find(player => player.Name == "Ben")!;
        Tell<MsgGameChangeCharacterStart>(new GameIntMsg { Val = ben.PlayerId });
        Assert.Contains("Ben", state.Content);
        MeManager.Instance.RemoveGamePlayer(ben);
        Assert.DoesNotContain("Ben", state.Content);
    }

    [Fact]
    public void The_clock_of_the_bomb_is_red_and_stands_between_bouts_and_sides_get_their_new_names()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var clock = Scenes.Find<GameTimePanel>()!.myCountdownUI.myText;
        var sides = Scenes.Find<C4PlayerPanel>()!;
        var bomb = Game.GetEntities<AccessoryC4Entity>().Single();
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(1.5);
        var (before, colour) = (clock.Content, clock.Colour);
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Run(0.5);
        Assert.Equal(("01:14", "25"), (before, clock.Content));
        Assert.NotEqual(colour, clock.Colour);
        // Whoever comes back hears of it later than it happened.
        var begun = TimeManager.Instance.GetTime() - 10_000;
        bomb.ActionHandler!.Actions.Add(new CountDownActionEntity { StartTime = begun, Time = 25 });
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Assert.Equal("15", clock.Content);
        Tell<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Run(3);
        Assert.Equal("15", clock.Content);
        Tell<MsgExchangeRole>(new GameMessageData());
        Tell<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal(("01:15", colour), (clock.Content, clock.Colour));
        Assert.Equal(LanguageManager.Instance.GetText("name_ct"), sides.mySelfText.Content);
        Assert.Equal(LanguageManager.Instance.GetText("name_t"), sides.myEnermyText.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_sign_leads_bandits_to_their_bomb_who_has_it_and_guards_to_a_bath_and_everybody_to_where_it_ticks()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var sign = Scenes.Find<BombPointerUI>()!.mySideUI;
        var bomb = Game.GetEntities<AccessoryC4Entity>().Single();
        bomb.OwnerId = Named("Ann").myEntity!.Id;
        Assert.IsType<C4RegionObject>(Goal());
        bomb.OwnerId = Named("Ben").myEntity!.Id;
        Assert.IsType<AccessoryC4>(Goal());
        bomb.OwnerId = 0;
        Tell<MsgExchangeRole>(new GameMessageData());
        Assert.IsType<C4RegionObject>(Goal());
        Tell<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Assert.IsType<AccessoryC4>(Goal());
        Assert.Empty(Errors);

        MyGameObject? Goal()
        {
            Run(2 * Frame);
            return sign.myFollow?.Get<MyGameObject>();
        }
    }

    [Fact]
    public void A_sign_leads_to_a_free_star_or_else_to_an_enemy_who_has_one()
    {
        Play(12, "Ann Cat|Ben Dan", new SampleMatch.Thing { ClassId = 561, Name = "Star" });
        var sign = Scenes.Find<StarPointerUI>()!.mySideUI;
        Run(2 * Frame);
        Assert.Equal(561, sign.myFollow!.Get<MyGameObject>()!.myClassId);
        Tell<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = sign.myFollow.Get<MyGameObject>()!.myEntity!.Id });
        foreach (var name in (string[])["Cat", "Dan"])
        {
            var star = new CharacterStarData { CharacterId = Named(name).myEntity!.Id, StarCount = 1 };
            Tell<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = star });
        }
        Run(2 * Frame);
        Assert.Equal(Named("Dan").Obj, sign.myFollow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_won_by_hiding_his_stars_in_the_grass_is_seen_at_the_end()
    {
        Play(12, "Ann|Ben");
        var winner = Named("Ben");
        winner.SetGrassState(GrassState.Hide);
        Run(2 * Frame);
        Assert.False(winner.Visible);
        Tell<MsgGameStarCompleteUpdate>(new CharacterStarCompleteUpdateMsg { CharacterId = winner.myEntity!.Id });
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        Run(2 * Frame);
        Assert.True(winner.Visible);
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
        var stores = Game.GetEntities<ManualStoreEntity>().Where(store => store.Info.ClassId == 804).ToArray();
        var me = MeManager.MainCharacterEntity!;
        me.Money = 5;
        Tell<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[0].Id, GoodsList = [308, 302] });
        var icons = Scenes.All<GoodsIcon>().ToArray();
        bool[] Payable() => [.. icons.Select(icon => icon.myPrice.Colour == icon.myEnableColor)];
        var poor = Payable();
        Tell<MsgAddMoney>(new AddMoneyMsg { EntityId = me.Id, Money = 1 });
        Assert.Equal([true, false, true, true], [.. poor, .. Payable()]);
        Tell<MsgBuy>(new BuyMsg { CharacterId = me.Id, EntityId = stores[0].Id, GoodsId = 308, Money = 5 });
        Assert.Equal((1, false, false), (me.Money, Payable()[0], Payable()[1]));

        Tell<MsgLeaveStore>(new StoreMenuMsg { StoreId = stores[0].Id });
        Tell<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[1].Id, GoodsList = [513] });
        Run(Frame);
        Assert.Equal(stores[1].Id, Assert.Single(Scenes.All<GoodsIcon>()).myStoreID);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Wealth_counts_what_is_worn_and_the_richest_who_still_plays_is_on_the_map()
    {
        Play(13, "Ann|Ben|Cat", new SampleMatch.Thing { ClassId = 1030, Name = "Hat" });
        var recorder = Scenes.Find<CharacterMoneyRecorder>()!;
        var hat = Game.GetEntities<AccessoryEntity>().Single();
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
        var shown = MiniMapUI.Instance!.PtList.Where(point => point.Obj.Active && point is not MiniMapNormalPoint);
        Assert.Equal(points, string.Join(' ', shown.Select(point => point.GetType().Name).Order()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_pairs_are_counted_who_are_left_and_one_jumps_while_one_rides()
    {
        Play(17, "Ann Ben|Cat Dan", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var hud = Scenes.Find<VudurUI>()!;
        var jump = Scenes.Find<PlaneDropBtn>()!.myContent;
        var plane = Game.GetEntities<PlaneEntity>().Single();
        (plane.StartPos, plane.EndPos) = (Vector3.Zero, new(40, 0, 0));
        // Something else may come before the ride.
        var me = Named("Ann");
        me.myActionAgent.DoAction(Walk(me, new(1, 0, 0)));
        Assert.False(jump.Active);
        var ride = Do(me, new RidePlaneActionEntity { PlaneId = plane.Id });
        Assert.True(jump.Active);
        Assert.Equal([me.myEntity!.Id], plane.CharacterList);
        // One sees who jumps with whom.
        Assert.True(Scenes.All<AttachNameUI>().Single(name => name.myCharacter == me).Obj.ActiveInTree);
        Run(2 * Frame);
        Assert.Equal(Named("Ben").Obj, Scenes.Find<PartnerPointerUI>()!.mySideUI.myFollow);
        me.myActionAgent.EndActionByCookie(ride.Cookie);
        Assert.False(jump.Active);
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
    public void On_the_island_a_toy_that_a_robot_has_taken_over_is_still_left()
    {
        Play(17, "Ann|Ben|Cat");
        var left = Scenes.Find<VudurUI>()!.myLeftPlayerText;
        var ben = Named("Ben").myCharacterEntity!;
        MeManager.Instance.RemoveGamePlayer(MeManager.Instance.FindGamePlayer(ben.PlayerID)!);
        var before = left.Content;
        Tell<MsgGameCharacterAIStateUpdate>(new CharacterAIStateUpdateMsg { CharacterId = ben.Id, IsAI = true });
        Assert.Equal(("2", "3"), (before, left.Content));
    }

    [Fact]
    public void Nobody_sinks_into_the_plane_while_it_flies_over_water()
    {
        Play(17, "Ann|Ben", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var plane = Game.GetEntities<PlaneEntity>().Single();
        plane.StartPos = new(-29, 0, 29);
        var me = Named("Ann");
        Do(me, new RidePlaneActionEntity { PlaneId = plane.Id });
        Run(1);
        Assert.True(MapView.SurfaceAt(me.Obj.Position).Depth > 0);
        Assert.Equal(0, me.Obj.FindInChildren<BodyMotion>()!.Obj.LocalPosition.Y, 0.01f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_jumps_out_of_the_plane_is_seen_to_fall_from_his_seat()
    {
        Play(17, "Ann|Ben", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var me = Named("Ann");
        var body = me.Obj.FindInChildren<BodyMotion>()!.Obj;
        var ride = Do(me, new RidePlaneActionEntity { PlaneId = Game.GetEntities<PlaneEntity>().Single().Id });
        Run(1);
        // A fresh record leaves him there.
        me.myActionAgent.RefreshActions();
        Run(0.3);
        Assert.Equal(me.Obj.Position, body.Position);
        var seat = body.Position;
        me.myActionAgent.EndActionByCookie(ride.Cookie);
        Assert.InRange(Vector3.Distance(seat, body.Position), 0, 0.01f);
        Run(2);
        Assert.Equal(me.Obj.Position, body.Position);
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
        var info = new PatrolSkillInfo
        {
            ClassId = 9001, AnimationTrackName = "line", Speed = 1, RushSpeed = 2, LoopType = PatrolSkillInfo.PartolType.Pingpong,
        };
        Play(10, "Ann|Ben");
        var thing = new SceneObject("patrol").Add<PatrolSkillObject>();
        thing.myRushTriggerPrefab = Templates.Find("Bundles/Prefabs/Trigger/Rush");
        thing.myEntity = new PatrolSkillEntity { Info = info, StartTime = TimeManager.Instance.GetTime(), StartForward = true };
        thing.DoStart();
        var total = track.GetTotalTime();
        Run(total * 1.25);
        Assert.True(Vector3.Distance(At(total * 0.75f), thing.Obj.Position) < 0.6f);
        thing.Move(TimeManager.Instance.GetTime(), 0, true, rush: true);
        Run(total * 0.25);
        Assert.True(Vector3.Distance(At(total * 0.5f), thing.Obj.Position) < 0.6f);
        var hurry = Scenes.All<TriggerInfo>().Count();
        thing.Move(TimeManager.Instance.GetTime(), 0, true, rush: false);
        Run(3);
        Assert.True(Scenes.All<TriggerInfo>().Count() < hurry);

        Vector3 At(float time)
        {
            track.Sample(time, out var pos, out _, out _);
            return pos;
        }
    }
}
