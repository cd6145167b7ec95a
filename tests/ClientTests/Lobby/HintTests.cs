using System.Text.RegularExpressions;
using Client;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>The hints that the lobby's robot gives to new players.</summary>
public sealed class HintTests : IDisposable
{
    static readonly string[] keys = ["hint_play", "hint_turn", "hint_toys", "hint_kits", "hint_team"];

    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    static string Text(string key) => LanguageManager.Instance.GetText(key);

    [Theory, InlineData(3.5), InlineData(25)]
    public void Each_hint_is_given_once_and_never_two_in_one_visit(double stay)
    {
        game.LogIn();
        MeManager.MainPlayer!.Name = "Pip";
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        List<string> hints = [];
        for (var visit = 0; visit < 10; visit++)
        {
            hints.AddRange(Visit(stay));
            OperStartGame.DoOperation(MatchLauncher.Modes[1].ClassId, 0, 0);
            game.WaitForMatch();
            game.Match.Complete(winner: 0);
            game.CloseResult();
        }
        // The hint to press PLAY comes only if the player stays in the lobby for a few seconds.
        Assert.Equal(stay < 6 ? keys[1..] : keys, hints);
        Assert.Empty(game.Errors);
    }

    [Theory, InlineData(2), InlineData(4), InlineData(7), InlineData(8)]
    public void A_hint_is_skipped_if_the_player_has_already_used_what_it_is_about(int matches)
    {
        game.LogIn();
        LobbyUIRoot.Instance!.ShowRootPanel();
        game.Run(1);
        WindowManager.Instance.CloseAll();
        var player = MeManager.MainPlayer!;
        foreach (var isFamiliar in (bool[])[true, false])
        {
            MeManager.Instance.SelectedGameInfo = MatchLauncher.Modes[isFamiliar ? 0 : 1];
            player.RecentlyPlayerList = isFamiliar ? [player.Id + 1] : [];
            player.ActiveCharacterIds = [.. Const.DEF_ACTIVE_CHARACTER, .. isFamiliar ? (int[])[120] : []];
            player.WeaponKits = isFamiliar ? new() { [301] = [0, 8000] } : [];
            GuideWatcher.Instance.TryDoGuide(GuideEvent.GameCount, matches);
            game.Run(3);
            Assert.Equal(!isFamiliar, Scenes.Find<BottomDialog>() is { Obj.ActiveInTree: true });
        }
    }

    [Fact]
    public void Hints_leave_the_chat_the_chests_and_the_players_name_visible()
    {
        Screen.Resize(1280, 720);
        game.LogIn();
        game.Run(1);
        WindowManager.Instance.CloseAll();
        var strip = BottomDialogManager.Instance.Popup(21)!.Obj;
        game.Run(2);
        var panel = LobbyUIRoot.Instance!.Obj;
        var (chat, chests) = (panel.Find("Talk")!, panel.Find("Chest")!);
        Assert.InRange(strip.Position.X + strip.Area!.Min.X, chat.Position.X + chat.Area!.Max.X, 0);
        Assert.InRange(strip.Position.X + strip.Area.Max.X, 0, chests.Position.X + chests.Area!.Min.X);
        var name = Scenes.Find<FadeBehindWindows>()!.myGroup;
        Assert.Equal(1, name.Opacity);
        WindowManager.Instance.Popup(WindowName.FRIEND_PANEL);
        game.Run(0.5);
        Assert.Equal(0, name.Opacity);
    }

    /// <summary>Returns the hints that are given during one visit to the lobby.</summary>
    List<string> Visit(double stay)
    {
        List<string> hints = [];
        var end = 60.0;
        for (var second = 0.0; second < end; second += 0.2)
        {
            game.Run(0.2);
            if (WindowManager.Instance.HasCoveringWindow()) WindowManager.Instance.CloseLast();
            else if (end == 60) end = second + stay;
            var strip = Scenes.Find<BottomDialog>();
            if (strip is { Obj.ActiveInTree: true } && Key(strip) is { } key && !hints.Contains(key)) hints.Add(key);
        }
        Assert.InRange(hints.Count, 0, 1);
        return hints;
    }

    static string? Key(BottomDialog strip) => keys.FirstOrDefault(key => LettersOnly(Text(key)) == LettersOnly(strip.myText.Content));

    /// <summary>Removes icons, spaces and punctuation, so that a shown text can be compared with its source.</summary>
    static string LettersOnly(string text) => string.Concat(Regex.Replace(text, @"\[.*?\]", "").Where(char.IsLetter));
}
