/*
 * Feeds messages such as MsgEmotion, MsgSpray and MsgGameVoiceMsg to a client and checks what its
 * scene then shows. A test starts with Enter, which takes the places of the toys; Me and
 * Toy(index) then give the characters whose ids go into the messages. Receive delivers a message
 * and Run lets time pass, so a check straight after a call, without Run between, demands an
 * immediate effect. The other tests click the panels for emotes, calls and scores, and check that
 * they give way to each other and to the end of the match.
 */
using System.Numerics;
using Client;
using Common;
using Engine;
using MatchTests.World;

namespace MatchTests;

/// <summary>Emotes, sprays, gestures and calls, as the players of a match see them.</summary>
public class SignalTests : MatchTest
{
    [Fact]
    public void A_toy_shows_one_emote_one_spray_and_one_gesture_at_a_time()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var friend = Toy(1);
        // Both emotes arrive with no time between them, so the second has to replace the first.
        // The search for bubbles includes inactive ones, so a hidden leftover of 1001 would fail
        // too.
        foreach (var emote in new[] { 1001, 1002 })
            Receive<MsgEmotion>(new EmotionMsg { CharacterId = friend.myEntity!.Id, EmotionId = emote });
        Run(0.5);
        var bubble = Assert.Single(Scenes.All<BubbleDialog>(includeInactive: true));
        Assert.Equal(EmotionManager.GetSprite(1002), bubble.Obj.FindAllInChildren<Image>()[^1].Sprite);

        // Four messages leave two sprays, the friend's last and the player's own: the limit is one
        // for each toy, not one for the scene.
        foreach (var (toy, image) in new[] { (friend, "Spray/2001"), (friend, ""), (friend, "Spray/2002"), (Me, "Spray/2003") })
            Receive<MsgSpray>(new SprayMsg { CharacterId = toy.myEntity!.Id, URL = image });
        Run(Frame);
        var sprays = Scenes.Find<SprayManager>()!.Obj.Children.Where(child => child.Name.StartsWith("Spray")).ToList();
        // The last ten characters are exactly as long as "Spray/2002", so whatever precedes them
        // in the texture's name doesn't matter.
        Assert.Equal(["Spray/2002", "Spray/2003"],
            sprays.Select(spray => spray.FindInChildren<SpriteRenderer>()!.Sprite!.Texture.Name[^10..]));

        var gestures = ExtraAnimationManager.Instance!;
        void Play(int gesture) =>
            Receive<MsgExtraAnimation>(new ExtraAnimationMsg { CharacterId = friend.myEntity!.Id, AnimationId = gesture });
        Play(1102);
        // It can't be ended before it has begun.
        gestures.DoEndAnimation(friend);
        Run(0.5);
        Assert.Equal([friend.myEntity!.Id], gestures.DoExtraAnimationCharacterList);
        // The second gesture starts while the first is still listed. The list must hold the id
        // once, not twice, or a single DoEndAnimation might not empty it.
        Play(1103);
        Run(0.5);
        Assert.Equal([friend.myEntity.Id], gestures.DoExtraAnimationCharacterList);
        gestures.DoEndAnimation(friend);
        Run(0.5);
        Assert.Empty(gestures.DoExtraAnimationCharacterList);
        // About 4.5 seconds have passed since the emotes by the end of this wait, and by then the
        // bubble must have gone.
        Run(2.5);
        Assert.Null(Scenes.Find<BubbleDialog>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_spray_at_the_edge_of_a_pond_lies_partly_on_the_floor_and_partly_on_the_water()
    {
        Enter(new Vector3(8, 0, 5.2f));
        Receive<MsgSpray>(new SprayMsg { CharacterId = Me.myEntity!.Id, URL = "Spray/2001" });
        Run(Frame);
        // Sorted by height, so parts[0] lies on the water and parts[1] on the floor. Their
        // distance is -WaterHeight, as the water is below the floor.
        var parts = Scenes.Find<SprayManager>()!.Obj.FindAllInChildren<SpriteRenderer>().OrderBy(part => part.Obj.Position.Y).ToList();
        Assert.Equal(2, parts.Count);
        Assert.Equal(-MapView.WaterHeight, parts[1].Obj.Position.Y - parts[0].Obj.Position.Y, 0.001f);
        // The middle of the spray is over the water here: the lower part has a visible pixel
        // there, and the upper part is transparent at the same place.
        var isMissing = parts.Select(part => part.Sprite!.Texture).Select(texture => texture[texture.Width / 2, texture.Height / 2].A == 0);
        Assert.Equal([false, true], isMissing);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Calls_and_gestures_follow_the_language()
    {
        Enter(Vector3.Zero);
        Scenes.Find<EmotionPanel>(includeInactive: true)!.Obj.Active = true;
        Run(Frame);
        string[] Words() =>
        [
            Scenes.Find<VoiceMsgItem>(includeInactive: true)!.myText.Content,
            Scenes.Find<ExtraAnimationItem>(includeInactive: true)!.myAnimationName.Content,
        ];
        var english = Words();
        // The panel is already open, and no time passes before the words are read again, so texts
        // on display must change with the setting itself. An empty intersection means that both
        // did.
        SettingManager.Instance.Language = "zh_CN";
        Assert.Empty(english.Intersect(Words()));
    }

    [Fact]
    public void Recently_used_emotes_are_listed_with_the_last_one_first()
    {
        Enter(Vector3.Zero);
        var player = MeManager.MainPlayer!;
        var panel = Scenes.Find<EmotionPanel>(includeInactive: true)!;
        player.CommonEmojiIds = [];
        panel.Obj.Active = true;
        Run(Frame);
        Assert.False(panel.myCommonBtn.Active);
        // Each id goes to the front, so the slot holds 1100, 1002, 1001 afterwards. Using 1001
        // again moves before[2] to the front; the same objects are expected, only in a new order.
        foreach (var id in new[] { 1001, 1002, 1100 }) player.NotifyCommonEmoji(id);
        var slot = panel.myCommonEmojiHandler.mySlot;
        var before = slot.Children.ToArray();
        Assert.True(panel.myCommonBtn.Active);
        player.NotifyCommonEmoji(1001);
        Assert.Equal([before[2], before[0], before[1]], slot.Children);
        // An unknown id is reported as an error and adds nothing to the list, which keeps its
        // three entries.
        player.NotifyCommonEmoji(9000);
        Assert.Equal(["CommonEmojiHandler ---------------- error emoji id: 9000"], Errors);
        Assert.Equal(3, slot.Children.Count);

        panel.myCommonEmojiHandler.Obj.Active = true;
        before[0].Get<Button>()!.Click();
        Assert.False(panel.Obj.Active);
    }

    [Fact]
    public void Only_one_small_panel_is_open_at_a_time_and_each_tab_shows_its_own_list()
    {
        Enter(Vector3.Zero);
        MeManager.MainPlayer!.CommonEmojiIds = [1001];
        var emotes = Scenes.Find<EmotionBtn>()!.myEmotionPanel.Obj;
        var voice = Scenes.Find<VoiceMsgUI>()!;
        var table = Scenes.Find<DetailScoreTopBar>()!;
        // Returns, in this order, whether the emotes, the calls and the score table are open
        // shortly after the click.
        bool[] StatesAfter(Button button)
        {
            button.Click();
            Run(0.1);
            return [emotes.Active, voice.MsgList.Active, table.myBeside.Enabled];
        }
        Assert.Equal([true, false, false], StatesAfter(Scenes.Find<EmotionBtn>()!.Obj.Get<Button>()!));
        // "Lately" comes first so that switching is tried in both directions. One toggle turns the
        // other off, and exactly one of the two lists is active.
        foreach (var (tab, other) in new[] { ("Lately", "Have"), ("Have", "Lately") })
        {
            emotes.Find(tab)!.Get<Toggle>()!.IsOn = true;
            Assert.False(emotes.Find(other)!.Get<Toggle>()!.IsOn);
            Assert.NotEqual(emotes.Find("Faces")!.Active, emotes.Find("Used")!.Active);
        }
        Assert.Equal([false, true, false], StatesAfter(voice.myBtn));
        table.myClickArea.Get<Button>()!.Click();
        Run(2);
        Assert.Equal((false, true), (voice.MsgList.Active, table.myBeside.Enabled));
        WindowManager.Instance.Cancelled();
        Run(2);
        Assert.False(table.myBeside.Enabled);
        Assert.InRange(table.myDragUI.Position.Y, -0.1f, 0.1f);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("emotions")]
    [InlineData("scores")]
    [InlineData("scores, still held")]
    public void An_open_panel_closes_before_the_banner_at_the_end_of_the_match(string panel)
    {
        Enter(Vector3.Zero);
        var emotes = Scenes.Find<EmotionBtn>()!;
        var table = Scenes.Find<DetailScoreTopBar>()!;
        if (panel == "emotions") emotes.Obj.Get<Button>()!.Click();
        else if (panel == "scores") table.myClickArea.Get<Button>()!.Click();
        else table.myDragUI.Position = Vector2.UnitY;
        // The third case puts the table at Y = 1 directly instead of clicking, as if a finger
        // still held it. After this wait one panel must really be open, or its closing would prove
        // nothing.
        Run(1);
        Assert.True(emotes.myEmotionPanel.Obj.Active || table.myDragUI.Position.Y > 0.9f);
        MeManager.MainGame!.GameComplete(win: true, winFaction: 0, [], [], [], 0, 0);
        Run(0.6);
        Assert.False(emotes.myEmotionPanel.Obj.Active);
        Assert.InRange(table.myDragUI.Position.Y, -0.1f, 0.1f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_call_replaces_the_message_feed_for_a_few_seconds()
    {
        Enter(Vector3.Zero, new(2, 0, 3));
        var panel = Scenes.Find<GameVoiceMsgPanel>()!;
        // The calls come at 0 and 3 seconds. The text is still there at 6 and gone at 8.1, so the
        // second call starts the time anew: it lasts over 3 and under 5.1 seconds.
        for (var i = 0; i < 2; i++)
        {
            Receive<MsgGameVoiceMsg>(new GameVoiceMsg { CharacterId = Me.myEntity!.Id, MsgType = VoiceMsgType.Help });
            Run(3);
        }
        Assert.Equal($"Toy 0：{LanguageManager.Instance.GetEnumName(VoiceMsgType.Help)}", panel.myText.Layout.PlainText);
        Assert.True(panel.myMsg.Active);
        Run(2.1);
        Assert.False(panel.myMsg.Active);
        BattleMsgManager.Instance!.ShowMsg("news");
        Assert.Equal((true, "news"), (BattleMsgPanel.Instance!.myBackground.Active, BattleMsgPanel.Instance.myText.Content));
        Assert.Empty(Errors);
    }
}
