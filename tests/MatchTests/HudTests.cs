using System.Collections;
using System.Numerics;
using System.Reflection;
using Base;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>The interface that lies over a running match.</summary>
public class HudTests : MatchTest
{
    static AttachNameUI NameTagOf(MyCharacter toy) =>
        Scenes.All<AttachNameUI>(includeInactive: true).Single(name => name.myCharacter == toy);

    [Fact]
    public void The_name_of_a_toy_behind_the_score_moves_below_it()
    {
        Enter(new(0, 0, -4), new(0, 0, 0.6f));
        Run(1);
        var name = NameTagOf(Toy(1)).Obj;
        var clock = Scenes.Find<MatchClock>()!.Obj;
        Assert.True(name.Position.Y + name.Area!.Max.Y <= clock.Position.Y + clock.Area!.Min.Y);
    }

    [Fact]
    public void Names_keep_their_place_beside_a_health_bar_that_is_hidden_behind_the_score()
    {
        Enter(new(0, 0, -4), new(0, 0, -1.8f), new(0.1f, 0, 3));
        Run(1);
        Assert.Equal([1, 0], new[] { 1, 2 }.Select(i => MathF.Round(NameTagOf(Toy(i)).Obj.Get<Group>()!.Opacity)));
    }

    [Fact]
    public void When_the_time_runs_out_in_a_draw_the_clock_shows_what_decides()
    {
        EnterSample(new SampleMatch { Mode = 10, Played = 299, Toys = [new() { ClassId = 110, Name = "Ann" }] });
        var target = Scenes.Find<MatchClock>()!.myTarget;
        Run(1.5);
        var before = target.myKey;
        Run(1);
        Assert.Equal(("first_to_40", "next_wins"), (before, target.myKey));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_plate_fades_over_a_visible_toy_unless_it_has_just_changed()
    {
        List<SampleMatch.Toy> toys =
        [
            new() { ClassId = 110, Name = "Ann" }, new() { ClassId = 130, Name = "Ben" },
            new() { ClassId = 150, Name = "Cat", Faction = 1 },
        ];
        EnterSample(new SampleMatch { Mode = 12, Toys = toys });
        for (var i = 0; i < 2; i++) Receive<MsgGameStarDataAdd>(new CharacterStarDataAddMsg { CharacterStarData = Stars(i, 1) });
        Run(0.1);
        var plates = Scenes.All<FadingPlate>().OrderBy(plate => plate.IsLocalPlayer).ToList();
        Toy(2).Obj.Position = new(-5.5f, 0, 0);
        Run(3);
        Assert.Equal([plates[0].myOpacity, 1], plates.Select(plate => plate.myGroup.Opacity));
        Receive<MsgGameStarDataUpdate>(new CharacterStarDataUpdateMsg { CharacterStarDataList = [Stars(1, 2)] });
        Run(1);
        Assert.Equal(1, plates[0].myGroup.Opacity);
        Toy(2).SetGrassState(GrassState.Hide);
        Run(3);
        Assert.Equal(1, plates[0].myGroup.Opacity);

        CharacterStarData Stars(int toy, int count) => new() { CharacterId = Toy(toy).myEntity!.Id, StarCount = count };
    }

    [Fact]
    public void Names_hang_over_their_toys_in_the_colour_of_their_side_and_hide_with_them()
    {
        Enter(Vector3.Zero, new(-3, 0, 2), new(3, 0, 1));
        var root = GameUIRoot.Instance!;
        Colour[] colours = [root.mySelfColor, root.myEnermyColor, root.myFriendColor];
        Assert.Equal(colours, Enumerable.Range(0, 3).Select(i => NameTagOf(Toy(i)).myText.Colour));
        var enemy = Toy(1);
        var name = NameTagOf(Toy(1));
        enemy.myActionAgent.DoAction(Walk(enemy, Vector3.UnitX));
        Run(0.5);
        var head = UIUtils.WorldToUIPos(enemy.Obj.Position + name.myAttach.myOffset);
        Assert.InRange(Vector3.Distance(head, name.Obj.Position), 0, 0.1f);

        // The name of a hidden enemy is hidden too, so that it doesn't give the enemy away. That of a friend stays.
        foreach (var toy in new[] { Me, enemy, Toy(2) }) Do(toy, MyActionType.Hide);
        Assert.Equal([true, false, true], Enumerable.Range(0, 3).Select(i => NameTagOf(Toy(i)).Obj.Active));
        enemy.myActionAgent.EndActionByType(MyActionType.Hide, isBreak: true);
        enemy.SetVisible(false, VisibleFlag.FADE);
        Assert.False(name.Obj.Active);
        enemy.SetVisible(true, VisibleFlag.FADE);
        Assert.True(name.Obj.Active);

        // Tags in a name are shown as text.
        enemy.myCharacterEntity!.Name = "<size=99>Big";
        name.Init(enemy);
        Assert.Equal("<size=99>Big", name.myText.Layout.PlainText);
        enemy.FireDie(null);
        Assert.False(name.myText.Enabled);
        GameObjectManager.Instance!.RemoveGameObject(enemy.myEntity!.Id, immediate: true);
        Run(Frame);
        Assert.False(name.IsAlive());
        Assert.Empty(Errors);
    }

    [Fact]
    public void In_a_crowd_health_bars_stay_visible_over_their_toys_and_names_fade_before_they_cover_anything()
    {
        // Toys beside, behind and in front of the player's toy.
        Enter(Vector3.Zero, new(1.15f, 0, 0.1f), new(-0.6f, 0, 0.3f), new(0.1f, 0, -0.9f), new(1.8f, 0, -0.9f));
        var names = Enumerable.Range(0, 5).Select(i => NameTagOf(Toy(i))).ToList();
        names[1].myText.Content = names[4].myText.Content = "Wobbly Wanda the Great";
        Run(1);
        var bars = Scenes.All<AttachHpSpriteUI>().ToList();
        Assert.Equal([1, 1, 1, 1, 1], bars.Select(bar => bar.Obj.Get<Group>()!.Opacity));
        var visibleNames = names.FindAll(name => name.Obj.Get<Group>()!.Opacity > 0.5f);
        Assert.Contains(names[0], visibleNames);
        Assert.InRange(visibleNames.Count, 3, 4);
        List<(Vector3 Centre, Vector2 Size)> labels =
        [
            .. bars.Select(bar => (bar.mySliderObj.Position, bar.mySliderObj.Area!.Size)),
            .. visibleNames.Select(name => (name.Obj.Position, new Vector2(name.myText.PreferredSize.X, 18))),
        ];
        for (var i = 0; i < labels.Count; i++)
            for (var other = 0; other < i; other++) Assert.True(AreApart(labels[i], labels[other]), $"Label {i} overlaps label {other}.");
        foreach (var bar in bars)
        {
            var head = UIUtils.WorldToUIPos(bar.myCharacter!.Obj.Position + bar.myAttach.myOffset);
            Assert.InRange(Vector3.Distance(head, bar.Obj.Position), 0, bar == bars[0] ? 0.1f : 30);
        }
        Assert.Empty(Errors);

        static bool AreApart((Vector3 Centre, Vector2 Size) one, (Vector3 Centre, Vector2 Size) other)
        {
            var (offset, size) = (one.Centre - other.Centre, (one.Size + other.Size) / 2);
            return MathF.Abs(offset.X) >= size.X || MathF.Abs(offset.Y) >= size.Y;
        }
    }

    [Fact]
    public void Names_do_not_flicker_while_toys_move_slightly()
    {
        Enter(new(0, 0, -4), new(-1, 0, 0), new(0, 0, 0.05f));
        var names = new[] { 1, 2 }.Select(i => NameTagOf(Toy(i))).ToList();
        var width = names.Sum(name => name.myText.PreferredSize.X) / 2;
        foreach (var gap in new[] { -5, 5, -5, 5 })
        {
            // Place the second name so that it covers the first one by a few units, or just doesn't.
            var distance = names[1].Obj.Position.X - names[0].Obj.Position.X;
            Toy(2).Obj.Position = new(-1 + (width + gap) / distance * (Toy(2).Obj.Position.X + 1), 0, 0.05f);
            // Health bars are hidden after a while.
            Run(4);
            Assert.Equal([1, 0], names.Select(name => MathF.Round(name.Obj.Get<Group>()!.Opacity)));
        }
    }

    [Fact]
    public void Names_and_health_bars_fade_behind_the_countdown_to_the_respawn()
    {
        Enter(Vector3.Zero, new(0.2f, 0, 0.4f), new(4, 0, 0));
        MyCharacter[] others = [Toy(1), Toy(2)];
        var labels = Scenes.All<AttachToCharacterUI>().Where(label => others.Contains(label.myCharacter)).ToLookup(label => label.myCharacter);
        bool[] AreVisible() => [.. others.Select(toy => labels[toy].All(label => label.Obj.Get<Group>()!.Opacity > 0.9f))];
        MeRelivePanel.Popup(null, 4);
        Run(0.9);
        Assert.Equal([false, true], AreVisible());
        WindowManager.Instance.CloseAll();
        Run(1);
        Assert.Equal([true, true], AreVisible());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(false, 0, "all")]
    [InlineData(true, 0, "0")]
    [InlineData(true, 2, "1")]
    [InlineData(true, 3, "1")]
    public void Each_enemy_side_has_its_own_colour_in_modes_with_many_sides(bool separate, int faction, string expected)
    {
        Enter(Vector3.Zero);
        var root = GameUIRoot.Instance!;
        root.myEnemyColorList = [new(1, 0, 0), new(0, 1, 0)];
        MyGame.Instance!.UseSeparateEnemyColor = separate;
        MeManager.MainCharacterEntity!.Faction = 1;
        Assert.Equal(expected == "all" ? root.myEnermyColor : root.myEnemyColorList[int.Parse(expected)], root.GetFactionUIColor(faction));
        Assert.Equal(root.myFriendColor, root.GetFactionUIColor(1));
    }

    /// <summary>Bag, gauges, buttons and all other components that follow the player's toy must stop listening to the old one.</summary>
    [Theory]
    [InlineData(10)]
    [InlineData(12)]
    [InlineData(13)]
    [InlineData(15)]
    [InlineData(16)]
    [InlineData(17)]
    [InlineData(18)]
    public void After_a_change_of_toy_the_interface_follows_only_the_new_one(int mode)
    {
        var toys = Enumerable.Range(0, 3).Select(i => new SampleMatch.Toy { ClassId = 110, Name = $"Toy {i}", Pos = new(i * 2, 0, 0) });
        EnterSample(new SampleMatch { Mode = mode, Toys = [.. toys] }, 0.5);
        var (before, now, other) = (Toy(0), Toy(1), Toy(2));
        Assert.Same(before, Me);
        MeManager.Instance.CharacterEntity = now.myCharacterEntity;
        MeManager.Instance.MyCharacter = now;
        Run(0.5);
        Assert.NotEmpty(ListenersOf(now).Except(ListenersOf(other)));
        Assert.Empty(ListenersOf(before).Except(ListenersOf(other)));
        Assert.Equal([false, true, false], new[] { before, now, other }.Select(HasColouredOutline));
        Assert.Empty(Errors);

        static bool HasColouredOutline(MyCharacter toy) =>
            toy.myRenderers.OfType<SkinnedMeshRenderer>().Any(renderer => renderer.OutlineColour.A > 0);

        static HashSet<string> ListenersOf(MyCharacter toy) =>
        [
            .. from component in Scenes.All<GameUIBase>(includeInactive: true)
               from subscription in SubscriptionsOf(component)
               where subscription.Source == toy.myEntity
                   || subscription.Source is Component source && source.Obj.FindInParents<MyCharacter>() == toy
               select $"{component.GetType().Name} on {component.Obj.Name}: {subscription.Event.Name}",
        ];

        // The engine keeps subscriptions private.
        static IEnumerable<(object Source, EventInfo Event)> SubscriptionsOf(GameUIBase component)
        {
            var field = typeof(Component).GetField("Subscriptions", BindingFlags.NonPublic | BindingFlags.Instance)!;
            if (field.GetValue(component) is not IEnumerable subscriptions) yield break;
            foreach (var subscription in subscriptions)
                yield return (GetValue<object>(subscription, "Source"), GetValue<EventInfo>(subscription, "Event"));
        }

        static T GetValue<T>(object subscription, string name) => (T)subscription.GetType().GetProperty(name)!.GetValue(subscription)!;
    }

    [Fact]
    public void Interfaces_are_prewarmed_before_the_match_starts_and_active_only_from_then_on()
    {
        foreach (var mode in GameManager.Instance.GameInfoList.Where(mode => WindowManager.HasWindow(mode.UI)))
        {
            EnterSample(new SampleMatch { Mode = mode.ClassId, Played = -1, Toys = [new() { ClassId = 110, Name = "Toy 0" }] }, 2 * Frame);
            var canvas = Scenes.Find<GameUIManager>()!.Obj.Get<Canvas>()!;
            Assert.True(CountBatches(canvas) > CountBatches(canvas), mode.Name);
            Assert.Null(Scenes.Find<GameUI>());
            Game.FireGameStart();
            Run(2 * Frame);
            Assert.NotNull(Scenes.Find<GameUI>());
            Assert.Empty(Errors);
        }

        static int CountBatches(ICanvas canvas)
        {
            var painter = new Painter();
            canvas.Paint(painter);
            return painter.BatchCount;
        }
    }

    [Fact]
    public void Speech_bubbles_keep_their_last_five_lines()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        foreach (var line in new[] { "A", "B", "B", "A", "C", "D", "E" }) MyEventManager.FireSpeek(Me.Obj, line, 2);
        Assert.Equal("B\nA\nC\nD\nE", BubbleOf(Me)!.Message);
        BubbleDialogManager.Instance!.PopupTextDialog("One", Me.Obj, isSingle: true, 2);
        Assert.Equal("One", BubbleOf(Me)!.Message);

        // Experience that passes a step of the message table is announced, but not every crumb.
        var enemy = Toy(1).myCharacterEntity!;
        Me.myCharacterEntity!.SetExp(21);
        Me.myCharacterEntity.SetExp(22);
        enemy.SetExp(21);
        Assert.Equal(2, BubbleOf(Me)!.Message.Split('\n').Length);
        Assert.Null(BubbleOf(Toy(1)));
        Run(2.1);
        Assert.Null(BubbleOf(Me));
        Assert.Empty(Errors);

        static AttachExpMessageUI? BubbleOf(MyCharacter toy) =>
            Scenes.All<AttachExpMessageUI>(includeInactive: true).SingleOrDefault(bubble => bubble.myAttach.myAttachObject == toy.Obj);
    }

    [Fact]
    public void A_countdown_shows_each_second_and_can_be_restarted()
    {
        var shown = new List<string>();
        var obj = new SceneObject("countdown");
        var text = obj.Add<Text>();
        var countdown = obj.Add<CountdownUI>();
        countdown.myText = text;
        countdown.StartCountdown(65);
        Run(0.5);
        Assert.Equal("01:05", text.Content);
        countdown.StartCountdown(2);
        for (var i = 0; i < 5; i++)
        {
            shown.Add(text.Content);
            Run(1);
        }
        countdown.StartCountdown(-1);
        Assert.Equal(["02", "01", "00", "00", "00"], shown);
        Assert.Equal("00", text.Content);

        // Slow frames don't make a minute longer.
        countdown.StartCountdown(60);
        for (var passed = 0.3; passed < 59.2; passed += 0.3)
        {
            Clock.Advance(0.3);
            Loop.Step(0.3);
        }
        Assert.Equal("01", text.Content);
    }

    [Fact]
    public void A_team_mate_is_ready_once_they_have_chosen_a_toy()
    {
        var me = MeManager.Instance;
        var slot = new SceneObject("slot");
        slot.Add<Image>();
        var template = new SceneObject("icon") { Active = false };
        var image = template.Add<Image>();
        var icon = template.Add<PrepareCharacterIcon>();
        icon.myCharacterIcon = image;
        icon.myNoneIcon = new SceneObject("none", template);
        icon.myReadyObj = new SceneObject("ready", template);
        me.Game = GameManager.Instance.CreateGame(10);
        me.Game!.Applyed = true;
        me.MeFaction = 1;
        var grid = slot.Add<PrepareCharacterGrid>();
        grid.mySlot = slot;
        grid.myIconPrefab = template;
        me.AddGamePlayer(new GamePlayerInfo { PlayerId = 5, Faction = 1 });
        me.AddGamePlayer(new GamePlayerInfo { PlayerId = 6, Faction = 0 });
        me.AddGamePlayer(new GamePlayerInfo { PlayerId = me.Player!.Id, Faction = 1 });
        var mate = Assert.Single(slot.Children.ToArray());
        bool IsReady() => mate.Find("ready")!.Active;

        Assert.False(IsReady());
        Receive<MsgGameChangeCharacterStart>(new GameIntMsg { Val = 5 });
        Receive<MsgGameChangeCharacter>(new GameDulIntMsg { Val1 = 5, Val2 = 130 });
        Assert.Equal((false, "Bundles/Image/character/130"), (IsReady(), mate.Get<Image>()!.Sprite!.Texture.Name));
        Receive<MsgGameChangeCharacterEnd>(new GameIntMsg { Val = 5 });
        Assert.True(IsReady());
        Receive<MsgGameChangeCharacterEnd>(new GameIntMsg { Val = 7 });
        Assert.Equal(["MsgGameChangeCharacterEnd player not found, playerid: 7"], Errors);
        MsgGamePlayerRemove.OnMessage(new KeelNetClient.NetMessage(0, data: new GameIntMsg { Val = 5 }));
        Run(Frame);
        Assert.False(mate.IsAlive());
    }
}
