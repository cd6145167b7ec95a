/*
 * Raises the level and rank of a logged-in player and checks what the managers list as newly
 * unlocked, then checks which selected mode comes back with the player. Both tests log in and
 * leave the lobby before they change anything. A list of news stays filled until it is told that
 * the news has been shown, so the order of changes and notifications matters.
 */
using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>New levels and ranks announce what they unlock.</summary>
public class ProgressTests
{
    [Fact]
    public void New_skills_toys_and_weapons_are_announced_and_modes_are_not()
    {
        using var game = new RunningGame();
        game.LogIn();
        // The lobby would show the announcements immediately, so leave it.
        Scenes.Load("gallery");
        game.Run(0.1);
        var player = MeManager.MainPlayer!;
        var functions = FunctionOpenManager.Instance;
        var unlocks = EntityUnlockManager.Instance;
        var opened = new List<FunctionType>();
        functions.OnLobbyFunctionOpen += AddOpened;
        for (var level = 2; level <= 5; level++) player.Level = level;
        functions.OnLobbyFunctionOpen -= AddOpened;
        Assert.Equal([FunctionType.UniqueSkill, FunctionType.Switch, FunctionType.Roll], opened);
        foreach (var function in functions.NewLobbyFunctionList.ToArray()) functions.NotifyLobbyFunctionOpenEnd(function);
        Assert.Equal((0, 3), (functions.NewLobbyFunctionList.Count, functions.NewGameFunctionList.Count));

        // The lowest rank that unlocks anything, with what it unlocks, so the test doesn't depend
        // on the numbers in the configuration.
        var (rank, first) = unlocks.UnlockDict.MinBy(pair => pair.Key);
        player.Rank = rank;
        Assert.Equal(first, unlocks.NewUnlockList);
        unlocks.NotifyNewUnlockEnd();
        Assert.Null(unlocks.NewUnlockList);
        // Falling back from a higher rank to this one announces nothing. Rising to it again from
        // below does.
        player.Rank = rank + 1;
        unlocks.NotifyNewUnlockEnd();
        player.Rank = rank;
        Assert.Null(unlocks.NewUnlockList);
        player.Rank = rank - 1;
        player.Rank = rank;
        Assert.Equal(first, unlocks.NewUnlockList);

        // After a lost connection the same player has a new record and keeps the announcements. The next player to log in doesn't get them.
        MeManager.Instance.ResetPlayer();
        Assert.Equal(3, functions.NewGameFunctionList.Count);
        DeviceManager.Instance.Logout();
        Assert.Empty(functions.NewGameFunctionList);

        void AddOpened(LimitFunction function) => opened.Add(function.FunctionType);
    }

    [Fact]
    public void The_selected_mode_is_restored_at_the_next_start_unless_it_is_locked()
    {
        using var game = new RunningGame();
        game.LogIn();
        Scenes.Load("gallery");
        game.Run(0.1);
        var me = MeManager.Instance;
        var player = MeManager.MainPlayer!;
        player.Level = 3;
        Assert.Equal(MatchLauncher.Modes[2], RestoreAfterSelecting(MatchLauncher.Modes[2]));
        // The last mode is still locked at level 3, so nothing is restored.
        Assert.Null(RestoreAfterSelecting(MatchLauncher.Modes[^1]));

        GameInfo? RestoreAfterSelecting(GameInfo mode)
        {
            me.SelectedGameInfo = mode;
            // The selection is cleared while there is no player, so a mode found afterwards can
            // only come from setting the player again.
            me.Player = null;
            me.SelectedGameInfo = null;
            me.Player = player;
            return me.SelectedGameInfo;
        }
    }
}
