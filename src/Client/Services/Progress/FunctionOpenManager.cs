using Common;

namespace Client;

/// <summary>Announces the features that the player unlocks with progress, so that lobby and match can highlight them as new.</summary>
public sealed class FunctionOpenManager
{
    public static FunctionOpenManager Instance { get; } = new();

    public event Action<LimitFunction>? OnLobbyFunctionOpen, OnGameFunctionOpen;

    /// <summary>Unlocked features that the lobby hasn't highlighted yet.</summary>
    public List<LimitFunction> NewLobbyFunctionList { get; } = [];

    /// <summary>Unlocked features that a match hasn't highlighted yet.</summary>
    public List<LimitFunction> NewGameFunctionList { get; } = [];

    public void Init()
    {
        CurrentPlayer.Subscribe(player =>
        {
            player.OnLevelUpdate += _ => DoFunctionOpen(LimitCondition.Level, player.Level);
            player.OnRankUpdate += _ => DoFunctionOpen(LimitCondition.Rank, player.Rank);
            player.OnGameDataUpdate += () => DoFunctionOpen(LimitCondition.GameCount, player.DataEndCount);
        });
        CurrentPlayer.WhenLoggedOut(() =>
        {
            NewLobbyFunctionList.Clear();
            NewGameFunctionList.Clear();
        });
    }

    public void NotifyLobbyFunctionOpenEnd(LimitFunction function) => NewLobbyFunctionList.Remove(function);
    public void NotifyGameFunctionOpenEnd(LimitFunction function) => NewGameFunctionList.Remove(function);

    /// <summary>Announces the features that the player unlocks by reaching a level, a rank or a number of matches.</summary>
    public void DoFunctionOpen(LimitCondition condition, int value)
    {
        foreach (var function in FunctionLimitManager.Instance.GetUnlocksAt(condition, value))
        {
            if (function.FunctionType is FunctionType.Game or FunctionType.Team) continue;
            NewLobbyFunctionList.Add(function);
            OnLobbyFunctionOpen?.Invoke(function);
            NewGameFunctionList.Add(function);
            OnGameFunctionOpen?.Invoke(function);
        }
    }
}
