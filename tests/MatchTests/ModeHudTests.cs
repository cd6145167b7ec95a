using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>The interface of modes that have more to show than two scores.</summary>
public class ModeHudTests : MatchTest
{
    /// <summary>Enters a match with the named toys. A vertical bar separates the sides, as in "Ann Ben|Cat".</summary>
    void Play(int mode, string sides, params SampleMatch.Thing[] things) =>
        EnterSample(new SampleMatch { Mode = mode, Toys = Toys(sides), Things = [.. things] });

    /// <summary>The same, but the match hasn't started yet.</summary>
    void Await(int mode, string sides) => EnterSample(new SampleMatch { Mode = mode, Played = -1, Toys = Toys(sides) });

    static List<SampleMatch.Toy> Toys(string sides)
    {
        var toys = new List<SampleMatch.Toy>();
        foreach (var (side, names) in sides.Split('|').Index())
            foreach (var name in names.Split(' '))
                toys.Add(new() { ClassId = 110, Name = name, Faction = side, Pos = new(toys.Count % 5, 0, 4 + side) });
        return toys;
    }

    /// <summary>Gives the player a toy, as the server does.</summary>
    CharacterEntity ReceiveToy(int classId)
    {
        var toy = (CharacterEntity)GameEntityManager.Instance.CreateGameEntity(classId)!;
        (toy.Id, toy.Name) = (500, "Ann");
        (toy.IsPlayer, toy.PlayerID) = (true, MeManager.MainPlayer!.Id);
        toy.ActionHandler = new ActionHandlerCharacter();
        Receive<MsgMeCharacterCreate>(new EntityAppearMsg { Entity = toy });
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

    /// <summary>
    /// Blue is the player's own side everywhere, whichever side of the map that is. In the bomb mode, the sides swap their places.
    /// </summary>
    [Theory]
    [InlineData(10, 0)]
    [InlineData(10, 1)]
    [InlineData(18, 0)]
    [InlineData(18, 1)]
    public void The_players_own_side_starts_on_blue_circles(int mode, int side)
    {
        var toys = Toys("Ann|Ben");
        EnterSample(new SampleMatch { Mode = mode, Toys = [toys[side], toys[1 - side]] });
        if (Game is GameTeamC4 bombGame)
        {
            (bombGame.Faction2RoleDict[0], bombGame.Faction2RoleDict[1]) = (RoleType.T, RoleType.CT);
            Receive<MsgExchangeRole>(new());
            Run(Frame);
            side = 1 - side;
        }
        var own = Game.Info.Map!.Starts.Where(start => start.Faction == side).Select(start => start.Pos).ToHashSet();
        var blue = Resources.Find<ModelData>("Map/start_blue");
        var onGround = Scenes.Find<MapView>()!.Obj.Children.Where(child => child.Get<Model>()?.File == blue);
        Assert.True(own.SetEquals(onGround.Select(circle => circle.Position)));
        var onMap = MiniMapUI.Instance!.PtList.OfType<MiniMapStartPoint>().ToLookup(point => point.Obj.Get<Image>()!.Colour);
        Assert.Equal(2, onMap.Count);
        Assert.True(own.SetEquals(onMap.Single(points => points.Key.B > points.Key.R).Select(point => point.GetRealWorldPos())));
    }

    [Fact]
    public void The_garden_starts_by_day_after_any_wait_and_night_falls_on_time()
    {
        Await(13, "Ann|Ben");
        Run(8);
        var scene = (MyGameFreeFight)MyGame.Instance!;
        Assert.False(scene.IsNight);
        Receive<MsgGameWaitEnd>(new GameMessageData());
        Run(scene.Game!.InfoFreeFight.DayTime - 1);
        Assert.False(scene.IsNight);
        Run(2);
        Assert.True(scene.IsNight);
    }

    [Fact]
    public void After_a_tie_at_dawn_the_clock_shows_what_decides()
    {
        var info = (GameInfoFreeFight)GameManager.Instance.GetGameInfo(13)!;
        EnterSample(new SampleMatch { Mode = 13, Played = info.DayTime + info.NightTime - 1, Toys = Toys("Ann|Ben") });
        var target = Scenes.Find<GameFreeFightUI>()!.myDayNightText;
        Run(1.5);
        var atDawn = target.Content;
        Run(1);
        Assert.Equal(("until dawn", "Next one wins!"), (atDawn, target.Content));
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal("下一个定胜负！", target.Content);
        Assert.Empty(Errors);
    }

    /// <summary>At dawn the reason is obvious, but not if nobody is left who could overtake the richest toy.</summary>
    [Theory]
    [InlineData("Ben Cat", true)]
    [InlineData("Ben", false)]
    [InlineData("Ann Cat", false)]
    public void The_end_of_a_night_says_why_it_came_before_dawn(string knockedOut, bool isExplained)
    {
        Play(13, "Ann|Ben|Cat");
        Run(((MyGameFreeFight)MyGame.Instance!).Game!.InfoFreeFight.DayTime + 1);
        foreach (var name in knockedOut.Split(' ')) Named(name).myCharacterEntity!.Hp = 0;
        MeManager.MainGame!.GameComplete(win: true, winFaction: 0, [], [], [], 0, 0);
        Run(1);
        var window = Scenes.Find<GameEndPanel>()!;
        Assert.Equal(isExplained, window.myReason.Obj.ActiveInTree);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Each_wave_is_announced_in_the_current_language()
    {
        Play(14, "Ann Ben");
        var shout = Scenes.Find<Shout>(includeInactive: true)!;
        var clock = Scenes.Find<MatchClock>()!.Obj.Find("Target")!.Get<Text>()!;
        Assert.False(shout.Obj.Active);
        Assert.Equal("Wave 1 of 8", clock.Content);
        Receive<MsgMonsterDefenceBatch>(new MonsterDefenceBatchMsg { BatchIndex = 2 });
        Assert.Equal((true, "Wave 3: here they come!", "Wave 3 of 8"), (shout.Obj.ActiveInTree, shout.myWords.Content, clock.Content));
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal("第3波，共8波", clock.Content);

        // The result says how far the team got.
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        Run(4);
        var result = Scenes.Find<GameTeamCompletePanel>()!;
        Assert.Equal((true, "第3波，共8波"), (result.myWave.Obj.ActiveInTree, result.myWave.Obj.Get<Text>()!.Content));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_health_of_the_toy_box_and_the_boss_is_visible_wherever_they_are()
    {
        Play(14, "Ann Ben", new SampleMatch.Thing { ClassId = 215, Name = "King", Pos = new(8, 0, 5) });
        Run(Frame);
        var (box, boss) = (Scenes.All<ObjectiveHealthUI>().First(), Scenes.All<ObjectiveHealthUI>().Last());
        var king = Game.GetEntities<CharacterEntity>().Single(toy => toy.Info.ClassId == 215);
        king.Hp = 2500;
        Run(Frame);
        Assert.Equal((true, 1, true, 0.25f), (box.myPlate.Active, box.mySlider.Value, boss.myPlate.Active, boss.mySlider.Value));
        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = king.Id });
        Run(Frame);
        Assert.Equal((true, false), (box.myPlate.Active, boss.myPlate.Active));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Counts_of_knocked_out_monsters_follow_the_servers_messages()
    {
        Play(14, "Ann Ben");
        var game = (GameMonsterDefence)MeManager.MainGame!;
        var events = new List<string>();
        game.OnMonsterKillDataAdd += data => events.Add($"+{data.KillCount}");
        game.OnMonsterKillDataUpdate += data => events.Add($"{data.KillCount}");
        game.OnMonsterKillDataRemove += id => events.Add($"-{id}");
        static MonsterKillData Kills(int count) => new() { CharacterId = 7, KillCount = count };
        Receive<MsgMonsterKillDataAdd>(new MonsterKillDataAddMsg { Data = Kills(1) });
        Receive<MsgMonsterKillDataAdd>(new MonsterKillDataAddMsg { Data = Kills(5) });
        Receive<MsgMonsterKillDataUpdate>(new MonsterKillDataUpdateMsg { Data = Kills(2) });
        Assert.Equal(2, game.MonsterKillRecorder.GetGameData(7)!.KillCount);
        Receive<MsgMonsterKillDataRemove>(new MonsterKillDataRemoveMsg { Id = 7 });
        Assert.Null(game.MonsterKillRecorder.GetGameData(7));
        Assert.Equal(["+1", "2", "-7"], events);
    }

    [Fact]
    public void A_won_bout_shows_the_score_a_draw_only_a_message_and_all_restart_at_full_health()
    {
        Play(15, "Ann Ben|Cat Dan");
        var panel = Scenes.Find<ArenaScorePanel>(includeInactive: true)!;
        var messages = new List<string>();
        BattleMsgManager.Instance!.OnShowMsg += (text, _) => messages.Add(text);
        Receive<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Assert.False(panel.Obj.Active);
        Assert.Equal(LanguageManager.Instance.GetText("msg_draw"), Assert.Single(messages));

        Receive<MsgFactionScoreUpdate>(new FactionScoreUpdateMsg { Faction = 0, Score = 1 });
        Receive<MsgEndMatch>(new GameMatchEndMsg { Winner = 0 });
        Run(2.1);
        Assert.Equal((true, "1", "0"), (panel.Obj.Active, panel.mySelfScore.Content, panel.myEnermyScore.Content));

        KnockOut("Ann");
        var me = Named("Ann");
        var observeUI = Scenes.Find<ArenaObserveUI>(includeInactive: true)!;
        me.SetHp(0);
        var wasWatching = observeUI.Obj.Active;
        var start = new Vector3(2, 0, -4);
        Receive<MsgResetMatch>(new ResetMatchMsg { CharacterList = [me.myEntity!.Id], PosList = [start], RotList = [Quaternion.Identity] });
        Receive<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((true, false, false), (wasWatching, observeUI.Obj.Active, panel.Obj.Active));
        Assert.Equal((CharacterEntity.FullHp, false), (me.GetHp(), me.myActionAgent.IsCurrentDie));
        Assert.True(Vector3.Distance(me.Obj.Position, start) < 0.5f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_toy_still_running_when_a_bout_ends_stands_at_its_start_before_the_next()
    {
        Play(15, "Ann Ben|Cat Dan");
        var friend = Named("Ben");
        // The toy is still turning, too.
        Do(friend, new MoveActionEntity
        {
            StartPos = friend.Obj.Position, Dir = -Vector3.UnitZ, Speed = 3 * Formula.FLOAT_SCALE, TurnTime = Formula.FLOAT_SCALE / 5,
        });
        Run(0.1);
        var start = friend.Obj.Position;
        Receive<MsgResetMatch>(new ResetMatchMsg
        {
            CharacterList = [friend.myEntity!.Id], PosList = [start], RotList = [Quaternion.Identity],
        });
        Run(1);
        Assert.Equal((start, false), (friend.Obj.Position, friend.myAnimationController.myAnimator.GetBool("run")));
        Assert.Equal(1, Vector3.Dot(Vector3.UnitZ, friend.Obj.Forward), 0.001f);
    }

    [Fact]
    public void While_shops_are_open_a_clock_counts_down_and_a_stand_explains_once_how_to_buy()
    {
        Play(15, "Ann Ben|Cat Dan");
        var (clock, shout) = (Scenes.Find<ShopClock>()!, Scenes.Find<Shout>(includeInactive: true)!);
        var stand = Scenes.Find<AutoStore>()!;
        ((AutoStoreInTypeEntity)stand.myStoreEntity!).GoodsClassId = 301;
        Me.myCharacterEntity!.Money = 10;
        Me.SetPosition(stand.Obj.Position + new Vector3(0, 0, 1.5f));
        Receive<MsgGamePhaseStartTime>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(0.5);
        Assert.Single(Scenes.All<AttachExpMessageUI>());
        // A partner buys the goods before the player has read the hint, so it appears again with the next ones.
        ((AutoStoreInTypeEntity)stand.myStoreEntity).GoodsClassId = 0;
        Run(2 * Frame);
        Assert.Empty(Scenes.All<AttachExpMessageUI>());
        ((AutoStoreInTypeEntity)stand.myStoreEntity).GoodsClassId = 301;
        Run(2);
        Assert.Equal((true, false, "8"), (clock.myShops.Active, clock.myFight.Active, clock.mySeconds.Content));
        Assert.Equal(LanguageManager.Instance.GetText("shop_hint"), Scenes.All<AttachExpMessageUI>().Single().Message);
        // Walking away closes the hint for good.
        Me.SetPosition(-Me.Obj.Position);
        Run(2 * Frame);
        Assert.Empty(Scenes.All<AttachExpMessageUI>());
        Me.SetPosition(stand.Obj.Position + new Vector3(0, 0, 1.5f));
        Receive<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal((false, true, "Fight!"), (clock.myShops.Active, clock.myFight.Active, shout.myWords.Content));
        Run(6);
        Receive<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Receive<MsgGamePhaseStartTime>(new GameLongMsg { Val = TimeManager.Instance.GetTime() });
        Run(Frame);
        Assert.Empty(Scenes.All<AttachExpMessageUI>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void An_undecided_bout_counts_down_its_last_seconds_and_explains_why()
    {
        Play(15, "Ann Ben|Cat Dan");
        var clock = Scenes.Find<HealthDecisionClock>()!;
        var messages = new List<string>();
        BattleMsgManager.Instance!.OnShowMsg += (text, _) => messages.Add(text);
        Receive<MsgGameStartMatch>(new GameMessageData { NowTime = TimeManager.Instance.GetTime() });
        Run(39.5);
        Assert.Equal((false, true, 0), (clock.myDecision.Active, clock.myFight.Active, messages.Count));
        Run(1.1);
        Assert.Equal((true, false, "10"), (clock.myDecision.Active, clock.myFight.Active, clock.mySeconds.Content));
        // The server's decision may arrive a little later.
        Run(12);
        Assert.Equal((false, true), (clock.myDecision.Active, clock.myFight.Active));
        Assert.Equal([LanguageManager.Instance.GetText("msg_health_decides")], messages);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_player_who_is_out_watches_friends_first_and_enemies_only_when_none_are_left()
    {
        Play(15, "Ann Ben Cat|Dan Eve");
        KnockOut("Ann");
        var observeUI = Scenes.Find<ArenaObserveUI>()!;
        var seen = new List<string?> { NameOf(observeUI.myObserveId) };
        Tap();
        KnockOut("Cat");
        // Ben is the only friend left. A tap finds nobody else, and the next one finds Ben again.
        Tap();
        Tap();
        Tap();
        KnockOut("Ben");
        Tap();
        Do(Named("Eve"), MyActionType.Offline);
        Tap();
        // Enter does the same as a tap.
        WindowManager.Instance.Submitted();
        seen.Add(NameOf(observeUI.myObserveId));
        Assert.Equal(["Ben", "Cat", "Ben", null, "Ben", "Dan", null, "Dan"], seen);
        Assert.Empty(Errors);

        void Tap()
        {
            UGUIEventListener.Get(observeUI.Obj).PointerPressed(new());
            UGUIEventListener.Get(observeUI.Obj).PointerReleased(new());
            seen.Add(NameOf(observeUI.myObserveId));
        }
    }

    [Fact]
    public void A_player_who_is_out_reads_who_knocked_them_out_and_whom_they_watch()
    {
        Play(15, "Ann Ben Cat|Dan");
        KnockOut("Ann", by: "Dan");
        var observeUI = Scenes.Find<ArenaObserveUI>()!;
        Assert.Equal("Knocked out by Dan", observeUI.myNameText!.Layout.PlainText);
        Run(observeUI.mySwitchCameraTime + 0.1);
        Assert.Equal("Watching Ben", observeUI.myNameText.Layout.PlainText);
    }

    [Fact]
    public void The_interface_keeps_working_through_a_knock_out()
    {
        Play(15, "Ann Ben|Cat Dan");
        var feed = BattleMsgPanel.Instance!;
        var spray = Scenes.Find<SprayBtn>()!.myButton;
        spray.Click();
        CallForHelp();
        Run(1);
        BagPanel.Instance!.ShowTip(503);
        KnockOut("Ann");
        CallForHelp();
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

        void CallForHelp() =>
            Receive<MsgGameVoiceMsg>(new GameVoiceMsg { CharacterId = Named("Ben").myEntity!.Id, MsgType = VoiceMsgType.Help });
    }

    [Fact]
    public void The_respawn_panel_opens_below_a_window_that_is_in_use()
    {
        Play(10, "Ann Cat|Ben");
        WindowManager.Instance.Popup("SettingPanel");
        KnockOut("Ann");
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.ME_RELIVE_PANEL));
        Assert.Equal("SettingPanel", WindowManager.Instance.GetTopWindow()!.Obj.Name);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_waiting_room_has_a_seat_for_every_possible_player()
    {
        Await(14, "Ann");
        Assert.Equal(4, Scenes.Find<GamePrepareUI>()!.mySeatList.Count(seat => seat.Obj.Parent!.Parent!.ActiveInTree));
    }

    [Theory]
    [InlineData(0, "10")]
    [InlineData(3500, "6")]
    public void The_countdown_begins_with_the_whole_seconds_that_are_left(int elapsed, string expected)
    {
        Await(10, "Ann");
        Receive<MsgWaitCountDown>(new GameLongMsg { Val = TimeManager.Instance.GetTime() - elapsed });
        Assert.Equal(expected, Scenes.Find<GamePrepareUI>()!.myCountdownUI.myText.Content);
    }

    [Fact]
    public void A_toy_received_during_the_match_gets_its_gauges()
    {
        Play(10, "Ann|Ben");
        var toy = ReceiveToy(120);
        Assert.Same(toy, Assert.Single(Scenes.All<CharacterEnegyUI>()).myCharacter!.myCharacterEntity);
        Assert.Same(toy, Assert.Single(Scenes.All<AttachBattleEffectUI>()).myCharacter!.myCharacterEntity);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_battle_effect_missed_while_the_toy_is_disabled_does_not_block_later_ones()
    {
        Play(10, "Ann|Ben");
        var effects = Scenes.Find<AttachBattleEffectUI>()!;
        var disabled = Do(Named("Ann"), new DisableActionEntity());
        BattleMsgManager.Instance!.ShowBattleEffect(revenge: false, killBig: false, 1);
        Named("Ann").myActionAgent.EndActionByCookie(disabled.Cookie);
        BattleMsgManager.Instance.ShowBattleEffect(revenge: true, killBig: false, 1);
        Run(1);
        Assert.True(effects.RevengeEffect.Active);
    }

    [Fact]
    public void Team_mates_sit_together_in_the_waiting_room()
    {
        SampleMatch.Toy ann = new() { ClassId = 110, Name = "Ann", Faction = 1 }, ben = new() { ClassId = 120, Name = "Ben" };
        EnterSample(new SampleMatch { Mode = 17, Played = -1, Toys = [ann, ben, new() { ClassId = 130, Name = "Cat", Faction = 1 }] });
        var seats = Scenes.Find<GamePrepareUI>()!.mySeatList;
        Assert.Equal([110, 130, 120], seats.Where(seat => seat.Obj.Active).Select(ToyIn));
        Assert.Equal(16, seats.Count);

        static int ToyIn(Image seat) =>
            Game.EntityDict.Values.Single(toy => Resources.Find<Sprite>(toy.Info.Icon) == seat.Sprite).Info.ClassId;
    }

    /// <summary>Over heads, in the score table, and wherever else the mode shows them.</summary>
    [Theory]
    [InlineData(10, "Ann Momo|Ben", 2)]
    [InlineData(13, "Ann|Momo|Ben", 3)]
    public void Names_follow_the_language(int mode, string sides, int occurrences)
    {
        Play(mode, sides);
        int Count(string name) => Scenes.All<Text>().Count(text => text.Content == name);
        var english = Count("Momo");
        SettingManager.Instance.Language = "zh_CN";
        Assert.Equal((occurrences, 0, occurrences), (english, Count("Momo"), Count("莫莫")));
    }

    [Fact]
    public void A_player_without_a_toy_watches_and_can_leave()
    {
        EnterSample(new SampleMatch { Mode = 10, Watches = "Ben", Toys = Toys("Ann|Ben") });
        var observeUI = GameObserveUI.Instance!;
        Assert.Equal(("Ben", Named("Ben").Obj), (NameOf(observeUI.myObserveId), FollowCameraController.Instance!.myObserve));
        Assert.Null(Scenes.Find<SkillPanel>());
        observeUI.myExitBtn.Click();
        Run(Frame);
        Assert.Null(MeManager.MainGame);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_spectator_sees_the_end_until_the_server_closes_the_match()
    {
        List<SampleMatch.Toy> toys = [new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 110, Name = "Ben", Faction = 1 }];
        EnterSample(new SampleMatch { Mode = 10, Watches = "Ben", Toys = toys }, 4 * Frame);
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        Run(6);
        Assert.True(WindowManager.Instance.IsWindowPopup(WindowName.GAME_END_PANEL));
        MsgGameDestroy.OnMessage(new KeelNetClient.NetMessage(0, data: new GameMessageData()));
        Assert.Null(MeManager.MainGame);
        Assert.Empty(Errors);
    }

    /// <summary>The menu no longer offers to leave, so players would have to wait until the server closes the match.</summary>
    [Theory, InlineData("Ann"), InlineData("Ben")]
    public void An_invalid_toy_does_not_keep_the_player_in_a_match_that_is_over(string name)
    {
        Play(10, "Ann|Ben");
        if (name == "Ann") MeManager.Instance.CharacterEntity = null;
        else Named(name).myCharacterEntity!.Info = new EntityInfo();
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 0, 0);
        Run(4);
        Assert.Null(MeManager.MainGame);
    }

    [Fact]
    public void The_toy_selection_closes_when_the_server_assigns_the_toy()
    {
        SampleMatch.Toy ann = new() { Name = "Ann", Chooses = true, ClassId = 110 }, ben = new() { Name = "Ben", Chooses = true };
        EnterSample(new SampleMatch { Mode = 15, Played = -1, Toys = [ann, ben] });
        var choice = Scenes.Find<ChangeCharacterPanel>()!;
        Assert.Equal(110, choice.myCharacterSelector.CurrentToggle!.Obj.Get<CharacterUnit>()!.CharacterInfo.ClassId);
        Assert.False(choice.myCloseBtn!.Obj.ActiveInTree);
        Assert.False(choice.Obj.FindAllInChildren<PrepareCharacterIcon>().Single().myReadyObj.Active);
        var mate = MeManager.Instance.GamePlayerList[1].PlayerId;
        Receive<MsgGameChangeCharacter>(new GameDulIntMsg { Val1 = mate, Val2 = 130 });
        Receive<MsgGameChangeCharacterEnd>(new GameIntMsg { Val = mate });

        ReceiveToy(110);
        Run(1);
        Assert.Null(Scenes.Find<ChangeCharacterPanel>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_bomb_clock_changes_colour_and_stops_between_rounds_and_the_sides_swap_names()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var clock = Scenes.Find<GameTimePanel>()!.myCountdownUI.myText;
        var sides = Scenes.Find<C4PlayerPanel>()!;
        var bomb = Game.GetEntities<AccessoryC4Entity>().Single();
        Receive<MsgGameStartMatch>(new GameMessageData());
        Run(1.5);
        var (before, colour) = (clock.Content, clock.Colour);
        Receive<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Run(0.5);
        Assert.Equal(("01:14", "25"), (before, clock.Content));
        Assert.NotEqual(colour, clock.Colour);
        // A player who reconnects gets the message when the bomb has been ticking for a while.
        var startTime = TimeManager.Instance.GetTime() - 10_000;
        bomb.ActionHandler!.Actions.Add(new CountDownActionEntity { StartTime = startTime, Time = 25 });
        Receive<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Assert.Equal("15", clock.Content);
        Receive<MsgEndMatch>(new GameMatchEndMsg { Winner = -1 });
        Run(3);
        Assert.Equal("15", clock.Content);
        Receive<MsgExchangeRole>(new GameMessageData());
        Receive<MsgGameStartMatch>(new GameMessageData());
        Run(Frame);
        Assert.Equal(("01:15", colour), (clock.Content, clock.Colour));
        Assert.Equal(LanguageManager.Instance.GetText("name_ct"), sides.mySelfText.Content);
        Assert.Equal(LanguageManager.Instance.GetText("name_t"), sides.myEnermyText.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_pointer_leads_to_the_bomb_or_to_a_bomb_site_depending_on_the_players_role()
    {
        Play(18, "Ann|Ben", new SampleMatch.Thing { ClassId = 1009, Name = "Bomb" });
        var pointer = Scenes.Find<BombPointerUI>()!.mySideUI;
        var bomb = Game.GetEntities<AccessoryC4Entity>().Single();
        bomb.OwnerId = Named("Ann").myEntity!.Id;
        Assert.IsType<C4RegionObject>(Goal());
        bomb.OwnerId = Named("Ben").myEntity!.Id;
        Assert.IsType<AccessoryC4>(Goal());
        bomb.OwnerId = 0;
        Receive<MsgExchangeRole>(new GameMessageData());
        Assert.IsType<C4RegionObject>(Goal());
        Receive<MsgPlaceC4>(new C4Msg { EntityId = bomb.Id });
        Assert.IsType<AccessoryC4>(Goal());
        Assert.Empty(Errors);

        MyGameObject? Goal()
        {
            Run(2 * Frame);
            return pointer.myFollow?.Get<MyGameObject>();
        }
    }

    [Fact]
    public void The_pointer_leads_to_a_free_star_or_else_to_an_enemy_who_has_one()
    {
        Play(12, "Ann Cat|Ben Dan", new SampleMatch.Thing { ClassId = 561, Name = "Star" });
        var pointer = Scenes.Find<StarPointerUI>()!.mySideUI;
        Run(2 * Frame);
        Assert.Equal(561, pointer.myFollow!.Get<MyGameObject>()!.myClassId);
        Receive<MsgGameEntityDisappear>(new EntityDisappearMsg { EntityId = pointer.myFollow.Get<MyGameObject>()!.myEntity!.Id });
        foreach (var name in (string[])["Cat", "Dan"])
        {
            var star = new CharacterStarData { CharacterId = Named(name).myEntity!.Id, StarCount = 1 };
            Receive<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = star });
        }
        Run(2 * Frame);
        Assert.Equal(Named("Dan").Obj, pointer.myFollow);
        // It doesn't betray an enemy who hides.
        Named("Dan").SetVisible(false, VisibleFlag.FADE);
        Run(2 * Frame);
        Assert.Null(pointer.myFollow);
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_the_pointer_leads_unarmed_players_to_a_weapon()
    {
        // The pan lies next to the player, because crates with other weapons lie all over the island.
        Play(17, "Ann|Ben",
            new() { ClassId = 301, Name = "Pan", Pos = new(0, 0, 3.5f) }, new() { ClassId = 303, Name = "Fish", Pos = new(0, 0, -20) });
        Run(2 * Frame);
        var pan = FindTarget()!;
        Assert.Equal(301, pan.myClassId);

        // It doesn't lead into the fog.
        var island = (GameVudur)MeManager.MainGame!;
        (island.Step, island.Center, island.StepStartTime) = (3, new(0, 0, -20), 0);
        Run(2 * Frame);
        Assert.Equal(303, FindTarget()?.myClassId);

        Me.myEquipAgent.myWeapon = pan;
        Run(2 * Frame);
        Assert.Null(FindTarget());
        Assert.Empty(Errors);

        static Weapon? FindTarget() => Scenes.Find<WeaponPointerUI>()!.mySideUI.myFollow?.Get<Weapon>();
    }

    [Fact]
    public void Store_prices_follow_the_players_coins_and_each_menu_belongs_to_its_store()
    {
        Play(18, "Ann|Ben");
        var stores = Game.GetEntities<ManualStoreEntity>().Where(store => store.Info.ClassId == 804).ToArray();
        var me = MeManager.MainCharacterEntity!;
        me.Money = 5;
        Receive<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[0].Id, GoodsList = [308, 302] });
        var icons = Scenes.All<GoodsIcon>().ToArray();
        bool[] AreAffordable() => [.. icons.Select(icon => icon.myPrice.Colour == icon.myEnableColor)];
        var before = AreAffordable();
        Receive<MsgAddMoney>(new AddMoneyMsg { EntityId = me.Id, Money = 1 });
        Assert.Equal([true, false, true, true], [.. before, .. AreAffordable()]);
        Receive<MsgBuy>(new BuyMsg { CharacterId = me.Id, EntityId = stores[0].Id, GoodsId = 308, Money = 5 });
        Assert.Equal((1, false, false), (me.Money, AreAffordable()[0], AreAffordable()[1]));

        // What else keeps the player from buying doesn't outlast its reason.
        Receive<MsgAddMoney>(new AddMoneyMsg { EntityId = me.Id, Money = 20 });
        var disabled = Do(Me, new DisableActionEntity());
        Run(Frame);
        Assert.Equal([false, false], AreAffordable());
        Me.myActionAgent.EndActionByCookie(disabled.Cookie);
        Run(Frame);
        Assert.Equal([true, true], AreAffordable());

        Receive<MsgLeaveStore>(new StoreMenuMsg { StoreId = stores[0].Id });
        Receive<MsgEnterStore>(new StoreMenuMsg { CharacterId = me.Id, StoreId = stores[1].Id, GoodsList = [513] });
        Run(Frame);
        Assert.Equal(stores[1].Id, Assert.Single(Scenes.All<GoodsIcon>()).myStoreID);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Wealth_includes_worn_items_and_the_richest_player_still_in_play_is_on_the_map()
    {
        Play(13, "Ann|Ben|Cat", new SampleMatch.Thing { ClassId = 1030, Name = "Hat" });
        var recorder = Scenes.Find<CharacterMoneyRecorder>()!;
        var hat = Game.GetEntities<AccessoryEntity>().Single();
        string Ranks() => string.Concat(recorder.RankList.Select(toy => toy.Name[0]));
        // Among equals, the last one comes first.
        var ranks = new List<string> { Ranks() };
        Receive<MsgAddMoney>(new AddMoneyMsg { EntityId = Named("Ben").myEntity!.Id, Money = 2 });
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
    [InlineData(13, 621, $"{nameof(MiniMapFogPoint)} {nameof(MiniMapMoneyPoint)}")]
    [InlineData(14, 210, $"{nameof(GlobalMiniMapPoint)} {nameof(MiniMapMonsterPoint)}")]
    [InlineData(18, 1009, nameof(MiniMapC4Point))]
    [InlineData(18, 1010, "")]
    [InlineData(24, 0, nameof(MiniMapNoviceTrainingOutGatePoint))]
    public void The_map_shows_the_objectives_of_a_mode_to_those_who_may_see_them(int mode, int thing, string points)
    {
        Play(mode, "Ann|Ben", thing == 0 ? [] : [new() { ClassId = thing, Name = "Thing", Pos = new(3, 0, 3) }]);
        if (mode == 12) Receive<MsgGameStarCompleteUpdate>(new CharacterStarCompleteUpdateMsg { CharacterId = Named("Ben").myEntity!.Id });
        Run(2 * Frame);
        var shown = MiniMapUI.Instance!.PtList.Where(point => point.Obj.Active && point is not (MiniMapNormalPoint or MiniMapStartPoint));
        Assert.Equal(points, string.Join(' ', shown.Select(point => point.GetType().Name).Order()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Riders_in_the_plane_see_the_name_of_their_partner_but_none_on_the_ground()
    {
        Play(17, "Ann Ben|Cat Dan", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var plane = Game.GetEntities<PlaneEntity>().Single();
        (plane.StartPos, plane.EndPos) = (Vector3.Zero, new(40, 0, 0));
        foreach (var rider in new[] { "Ann", "Ben", "Cat" }) Do(Named(rider), new RidePlaneActionEntity { PlaneId = plane.Id });
        Run(1);
        Assert.Equal(["Ann", "Ben"], GetVisibleNames());
        Named("Cat").myActionAgent.EndActionByType(MyActionType.AppearAnimation, isBreak: true);
        Run(Frame);
        Assert.Equal(["Ann", "Ben"], GetVisibleNames());
        Assert.Empty(Errors);

        static IEnumerable<string> GetVisibleNames() =>
            Scenes.All<AttachNameUI>().Where(name => name.Obj.Get<Group>()!.Opacity > 0.5f).Select(name => name.myText.Content).Order();
    }

    [Fact]
    public void On_the_island_the_remaining_pairs_are_counted_and_riders_can_jump()
    {
        Play(17, "Ann Ben|Cat Dan", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var hud = Scenes.Find<VudurUI>()!;
        var jump = Scenes.Find<PlaneDropBtn>()!.myContent;
        var plane = Game.GetEntities<PlaneEntity>().Single();
        (plane.StartPos, plane.EndPos) = (Vector3.Zero, new(40, 0, 0));
        // Another action may come before the ride.
        var me = Named("Ann");
        me.myActionAgent.DoAction(Walk(me, new(1, 0, 0)));
        Assert.False(jump.Active);
        var ride = Do(me, new RidePlaneActionEntity { PlaneId = plane.Id });
        Assert.True(jump.Active);
        Assert.Equal([me.myEntity!.Id], plane.CharacterList);
        // Names stay visible, so that players see who jumps with whom.
        Assert.True(Scenes.All<AttachNameUI>().Single(name => name.myCharacter == me).Obj.ActiveInTree);
        Run(2 * Frame);
        Assert.Equal(Named("Ben").Obj, Scenes.Find<PartnerPointerUI>()!.mySideUI.myFollow);
        me.myActionAgent.EndActionByCookie(ride.Cookie);
        Assert.False(jump.Active);
        Assert.Empty(plane.CharacterList);

        var remaining = new List<string>();
        foreach (var name in new[] { "Ben", "Cat", "Dan" })
        {
            KnockOut(name);
            remaining.Add(hud.myLeftPlayerText.Content);
        }
        Named("Cat").myActionAgent.EndActionByType(MyActionType.Die, isBreak: true);
        Run(Frame);
        remaining.Add(hud.myLeftPlayerText.Content);
        Assert.Equal(["2", "2", "1", "2"], remaining);
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_a_pair_that_is_out_sees_how_the_match_continues()
    {
        Play(17, "Ann Ben|Cat|Dan|Eve");
        ((GameVudur)Game).StepStartTime = TimeManager.Instance.GetTime();
        var hud = Scenes.Find<VudurUI>()!;
        KnockOut("Ann", by: "Dan");
        Run(hud.myObserveUI.mySwitchCameraTime + 0.1);
        var mark = Named("Ben").Obj.Find("WatchedMark(Clone)")!;
        Assert.True(mark.ActiveInTree);
        KnockOut("Ben", by: "Dan");
        MeManager.MainGame!.GameComplete(win: false, winFaction: 1, [], [], [], 3, 0);
        Run(Frame);
        // Ben's toy disappears, so the mark below it has to disappear, too.
        Assert.False(mark.ActiveInTree);
        var (remaining, fogCountdown) = (hud.myLeftPlayerText.Content, hud.mySafeCountText.Content);
        KnockOut("Cat", by: "Dan");
        Run(2);
        Assert.Equal(("3", "2"), (remaining, hud.myLeftPlayerText.Content));
        Assert.NotEqual(fogCountdown, hud.mySafeCountText.Content);
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_buttons_that_the_last_match_has_unlocked_appear_after_the_jump()
    {
        FunctionOpenManager.Instance.NewGameFunctionList.AddRange([new(FunctionType.Switch, 0), new(FunctionType.Roll, 0)]);
        Play(17, "Ann|Ben", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var me = Named("Ann");
        var ride = Do(me, new RidePlaneActionEntity { PlaneId = Game.GetEntities<PlaneEntity>().Single().Id });
        Run(1);
        me.myActionAgent.EndActionByCookie(ride.Cookie);
        Run(1);
        var panel = SkillPanel.Instance!;
        var buttons = new[] { panel.myBtnB.Obj, panel.myBtnC.Obj, panel.GetSkillButton(1)!.Obj };
        Assert.All(buttons, static button => Assert.True(button.ActiveInTree, button.Name));
        Assert.Empty(Errors);
    }

    [Fact]
    public void On_the_island_a_toy_taken_over_by_a_robot_still_counts()
    {
        Play(17, "Ann|Ben|Cat");
        var remaining = Scenes.Find<VudurUI>()!.myLeftPlayerText;
        var ben = Named("Ben").myCharacterEntity!;
        MeManager.Instance.RemoveGamePlayer(MeManager.Instance.FindGamePlayer(ben.PlayerID)!);
        var before = remaining.Content;
        Receive<MsgGameCharacterAIStateUpdate>(new CharacterAIStateUpdateMsg { CharacterId = ben.Id, IsAI = true });
        Assert.Equal(("2", "3"), (before, remaining.Content));
    }

    [Fact]
    public void Toys_do_not_sink_into_the_plane_while_it_flies_over_water()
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
    public void A_toy_that_jumps_out_of_the_plane_falls_from_its_seat()
    {
        Play(17, "Ann|Ben", new SampleMatch.Thing { ClassId = 740, Name = "Plane" });
        var me = Named("Ann");
        var body = me.Obj.FindInChildren<BodyMotion>()!.Obj;
        var ride = Do(me, new RidePlaneActionEntity { PlaneId = Game.GetEntities<PlaneEntity>().Single().Id });
        Run(1);
        // Refreshing the actions leaves the toy in its seat.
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
    public void The_fog_closes_in_from_the_goal_of_the_previous_step()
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

        // The fog stays visible after its last step, so that nobody thinks it has gone.
        scene.SetStep(game.InfoVudur.PosionRadius.Count - 1, now - 50_000, Vector3.Zero);
        Run(1);
        Assert.Equal((true, true, game.InfoVudur.PosionRadius[^1]), (scene.myEnd, scene.myPosionObj!.Active, scene.Radius));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_patrol_turns_round_at_both_ends_and_ends_its_rush_effect()
    {
        var track = AnimationManager.Instance.GetAnimationData("line")!;
        var info = new PatrolSkillInfo
        {
            ClassId = 9001, AnimationTrackName = "line", Speed = 1, RushSpeed = 2, LoopType = PatrolSkillInfo.PartolType.Pingpong,
        };
        Play(10, "Ann|Ben");
        var patrol = new SceneObject("patrol").Add<PatrolSkillObject>();
        patrol.myRushTriggerPrefab = Templates.Find("Bundles/Prefabs/Trigger/Rush");
        patrol.myEntity = new PatrolSkillEntity { Info = info, StartTime = TimeManager.Instance.GetTime(), StartForward = true };
        patrol.DoStart();
        var total = track.GetTotalTime();
        Run(total * 1.25);
        Assert.True(Vector3.Distance(At(total * 0.75f), patrol.Obj.Position) < 0.6f);
        patrol.Move(TimeManager.Instance.GetTime(), 0, true, rush: true);
        Run(total * 0.25);
        Assert.True(Vector3.Distance(At(total * 0.5f), patrol.Obj.Position) < 0.6f);
        var effectCount = Scenes.All<TriggerInfo>().Count();
        patrol.Move(TimeManager.Instance.GetTime(), 0, true, rush: false);
        Run(3);
        Assert.True(Scenes.All<TriggerInfo>().Count() < effectCount);

        Vector3 At(float time)
        {
            track.Sample(time, out var pos, out _, out _);
            return pos;
        }
    }
}
