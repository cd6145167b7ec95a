using Common;
using Engine;

namespace Client;

/// <summary>Stores the result of the last match until the player has seen it. It survives scene changes.</summary>
public sealed class GameCompleteManager : Component
{
    public bool Win;
    public int WinFaction;

    /// <summary>All players' characters, in the order of the match. The local player's entry is <see cref="MeCharacter"/>.</summary>
    public List<CharacterCompleteInfo> EndCharacterList = [];

    public Dictionary<PlayerItemType, int>? AwardDict;
    public Dictionary<MoneyReason, int>? MoneyReason;

    /// <summary>Null while there is no result.</summary>
    public CharacterCompleteInfo? MeCharacter;

    /// <summary>
    /// The score of the local player's team, and the best score of the others. In the free-for-all mode these are marbles. Null in modes
    /// without such scores.
    /// </summary>
    public (int Own, int Other)? Scores;

    /// <summary>The wave in which the match ended, starting at 1, and the number of all waves. Null in modes without waves.</summary>
    public (int Last, int Count)? Waves;

    /// <summary>What the local player has done in the match; null if it wasn't counted.</summary>
    public CharacterGameData? Figures;

    /// <summary>Entity IDs of the best players' characters.</summary>
    public List<int> Mvp = [];

    /// <summary>The local player's rank, starting at 0.</summary>
    public int Rank;
    public int KillCount;
    public GameCompleteType CompleteType;

    public static GameCompleteManager Instance { get; private set; } = null!;

    public void SetResult(GameResult result)
    {
        Win = result.Win;
        WinFaction = result.WinFaction;
        EndCharacterList = result.EndCharacterList;
        AwardDict = result.AwardDict;
        MoneyReason = result.MoneyReason;
        MeCharacter = result.MeCharacter;
        Mvp = result.Mvp;
        Rank = result.Rank;
        KillCount = result.KillCount;
        CompleteType = result.CompleteType;
        Scores = GetScores(MeManager.MainGame, result.MeCharacter.Faction);
        Waves = MeManager.MainGame is GameMonsterDefence { Info: GameInfoMonsterDefence info } defence
            ? (defence.BatchIndex + 1, info.BatchInfos.Count) : null;
        Figures = MeManager.MainGame?.PlayerKillRecorder.GetGameData(result.MeCharacter.Id);
    }

    static (int Own, int Other)? GetScores(Game? game, int ownFaction)
    {
        if (game is not { Info.FactionPlayerCount.Count: > 1 } or GameVudur) return null;
        var others = game.Info.Factions.Where(side => side != ownFaction);
        return (GetScore(game, ownFaction), others.Max(side => GetScore(game, side)));
    }

    /// <summary>Returns the score of a team, which in the free-for-all mode is the wealth of its players.</summary>
    static int GetScore(Game game, int side)
    {
        if (game is not GameFreeFight) return game.FactionScoreRecorder.GetFactionScore(side);
        return game.GetEntities<CharacterEntity>().Where(toy => toy.Faction == side).Sum(Wealth.Of);
    }

    public void Clear()
    {
        AwardDict?.Clear();
        EndCharacterList = [];
        MeCharacter = null;
    }

    protected override void WhenCreated() => Instance = this;
}
