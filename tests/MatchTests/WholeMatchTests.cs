using Client;
using Common;
using Engine;
using Server;

namespace MatchTests;

/// <summary>Whole matches with the real client, the real server and robots that play to win.</summary>
public class WholeMatchTests
{
    [Fact(Explicit = true)]
    public void Every_mode_plays_from_the_choice_of_a_toy_to_the_end_of_the_match()
    {
        Queue<GameInfo>? modes = null;
        do
        {
            using var game = new RunningGame(robots: RobotBehaviour.Fight);
            game.LogIn();
            modes ??= new(GameManager.Instance.GameInfoList.Where(info => info.NormalGame && ModeRules.IsSupported(info.GameType)));
            var mode = modes.Dequeue();
            // Some modes unlock at a higher level.
            OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 100000 });
            game.Run(0.5);
            OperStartGame.DoOperation(mode.ClassId, 0, 0);
            game.Until(() => MeManager.MainGame is { Applyed: true }, $"The match of mode {mode.ClassId}");
            game.Run(1);
            if (Scenes.Find<ChangeCharacterPanel>() is { } choice)
            {
                choice.myCharacterGrid.myCharacterList[0].myToggle.HandleOnClick();
                game.Run(0.5);
                choice.myConfirmBtn.Click();
                game.Run(1);
                Assert.Null(Scenes.Find<ChangeCharacterPanel>());
            }
            for (var left = 400; left > 0 && MeManager.MainGame is { End: false }; left -= 5) game.Run(5);
            Assert.True(MeManager.MainGame?.End != false, $"Mode {mode.ClassId} doesn't end.");
            Assert.Empty(game.Errors);
        }
        while (modes.Count > 0);
    }
}
