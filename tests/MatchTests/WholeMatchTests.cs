/*
 * Drives a RunningGame through whole matches: log in, raise the player's experience, start a
 * match, let game time pass in steps and inspect the scene. One test repeats this for each
 * supported normal mode and waits for the match to end. The other kills the toys that aren't
 * participants and uses weak references to see whether their client objects can be collected.
 */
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
        // Filled on the first pass, after the login, and kept outside the loop because each pass
        // has a game of its own and takes one mode from the queue.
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
            // Up to 80 steps of 5 give the match 400 in game time. The loop also stops when
            // MainGame is null, and the check below accepts that as an ended match.
            for (var left = 400; left > 0 && MeManager.MainGame is { End: false }; left -= 5) game.Run(5);
            Assert.True(MeManager.MainGame?.End != false, $"Mode {mode.ClassId} doesn't end.");
            Assert.Empty(game.Errors);
        }
        while (modes.Count > 0);
    }

    [Fact]
    public void Monsters_that_have_left_the_match_do_not_stay_in_memory()
    {
        using var game = new RunningGame();
        game.LogIn();
        OperDebugAward.DoOperation(new() { [PlayerItemType.Exp] = 10000 });
        game.Run(0.5);
        game.Play(14);
        game.Until(() => FindMonsters().Count > 3, "The first monsters");
        var references = ReferToMonsters();
        game.Match.Execute(() =>
        {
            foreach (var toy in game.Match.Game.GetEntities<CharacterEntity>())
                if (!toy.IsParticipant) toy.Hp = 0;
        });
        game.Run(8);
        // This cache keeps a limited number of destroyed objects.
        ShaderEffectHelper.Instance!.CleanCache();
        GC.Collect();
        // The last one may stay, because the camera shows it if the match ends.
        Assert.InRange(references.Count(monster => monster.IsAlive), 0, 1);

        // Makes the weak references in a method of its own, so that no local of the test holds a
        // monster while the collector runs.
        static List<WeakReference> ReferToMonsters() => FindMonsters().ConvertAll(monster => new WeakReference(monster));

        static List<MyCharacter> FindMonsters() =>
            [.. GameObjectManager.Instance!.myObjectList.OfType<MyCharacter>().Where(toy => !toy.myCharacterEntity!.IsParticipant)];
    }
}
