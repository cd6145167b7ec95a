using Client;
using Common;
using Engine;

namespace ClientTests.Services;

/// <summary>What opens for a player is announced when he gets there.</summary>
public class ProgressTests
{
    [Fact]
    public void New_skills_toys_and_weapons_are_announced_once_and_modes_are_not()
    {
        using var game = new RunningGame();
        game.LogIn();
        // Outside the lobby, which would show them at once.
        Scenes.Load("gallery");
        game.Run(0.1);
        var player = MeManager.MainPlayer!;
        var functions = FunctionOpenManager.Instance;
        var unlocks = EntityUnlockManager.Instance;
        var opened = new List<FunctionType>();
        functions.OnLobbyFunctionOpen += Note;
        for (var level = 2; level < 5; level++) player.Level = level;
        functions.OnLobbyFunctionOpen -= Note;
        Assert.Equal([FunctionType.UniqueSkill, FunctionType.Switch, FunctionType.Roll], opened);
        foreach (var function in functions.NewLobbyFunctionList.ToArray()) functions.NotifyLobbyFunctionOpenEnd(function);
        Assert.Equal((0, 3), (functions.NewLobbyFunctionList.Count, functions.NewGameFunctionList.Count));

        var (rank, first) = unlocks.UnlockDict.MinBy(pair => pair.Key);
        player.Rank = rank;
        Assert.Equal(first, unlocks.NewUnlockList);
        unlocks.NotifyNewUnlockEnd();
        Assert.Null(unlocks.NewUnlockList);
        player.Rank = rank + 1;
        unlocks.NotifyNewUnlockEnd();
        player.Rank = rank;
        Assert.Null(unlocks.NewUnlockList);
        player.Rank = rank + 1;
        Assert.Null(unlocks.NewUnlockList);

        // After a lost link the same player has a new record. What is new to him isn't new to whoever logs in next.
        MeManager.Instance.ResetPlayer();
        Assert.Equal(3, functions.NewGameFunctionList.Count);
        DeviceManager.Instance.Logout();
        Assert.Empty(functions.NewGameFunctionList);

        void Note(LimitFunction function) => opened.Add(function.FunctionType);
    }

    [Fact]
    public void The_next_start_knows_the_chosen_mode_but_leads_to_no_closed_one()
    {
        using var game = new RunningGame();
        game.LogIn();
        Scenes.Load("gallery");
        game.Run(0.1);
        var me = MeManager.Instance;
        var player = MeManager.MainPlayer!;
        player.Level = 3;
        Assert.Equal(MatchLauncher.Modes[2], AfterChoosing(MatchLauncher.Modes[2]));
        Assert.Null(AfterChoosing(MatchLauncher.Modes[^1]));

        GameInfo? AfterChoosing(GameInfo mode)
        {
            me.SelectedGameInfo = mode;
            me.Player = null;
            me.SelectedGameInfo = null;
            me.Player = player;
            return me.SelectedGameInfo;
        }
    }
}
