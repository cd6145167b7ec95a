using System.Text.RegularExpressions;
using Client;
using ClientTests.Services;
using Common;
using Engine;

namespace ClientTests.Lobby;

/// <summary>What the robot of the lobby points out in the first weeks.</summary>
public sealed class HintTests : IDisposable
{
    static readonly string[] keys = ["hint_play", "hint_turn", "hint_toys", "hint_kits", "hint_team"];

    readonly RunningGame game = new();

    public void Dispose() => game.Dispose();

    static string Text(string key) => LanguageManager.Instance.GetText(key);

    [Theory, InlineData(3.5), InlineData(25)]
    public void Everybody_hears_each_hint_once_and_never_two_at_a_visit(double stay)
    {
        game.LogIn();
        MeManager.MainPlayer!.Name = "Pip";
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(1);
        List<string> heard = [];
        for (var visit = 0; visit < 10; visit++)
        {
            heard.AddRange(Visit(stay));
            OperStartGame.DoOperation(MatchLauncher.Modes[0].ClassId, 0, 0);
            game.AwaitMatch();
            game.Match.Complete(winner: 0);
            game.SeeResult();
        }
        // Only whoever doesn't find the button hears of that.
        Assert.Equal(stay < 6 ? keys[1..] : keys, heard);
        Assert.Empty(game.Errors);
    }

    /// <summary>What he hears until he plays again.</summary>
    List<string> Visit(double stay)
    {
        List<string> said = [];
        var end = 60.0;
        for (var second = 0.0; second < end; second += 0.2)
        {
            game.Run(0.2);
            if (WindowManager.Instance.HasCoveringWindow()) WindowManager.Instance.CloseLast();
            else if (end == 60) end = second + stay;
            var strip = Scenes.Find<BottomDialog>();
            if (strip is { Obj.ActiveInTree: true } && Key(strip) is { } key && !said.Contains(key)) said.Add(key);
        }
        Assert.InRange(said.Count, 0, 1);
        return said;
    }

    static string? Key(BottomDialog strip) => keys.FirstOrDefault(key => Letters(Text(key)) == Letters(strip.myText.Content));

    /// <summary>Without the pictures between the words.</summary>
    static string Letters(string text) => string.Concat(Regex.Replace(text, @"\[.*?\]", "").Where(char.IsLetter));
}
