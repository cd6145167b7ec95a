using Common;
using Engine;

namespace Client;

/// <summary>Keeps how the last match has ended until its result has been seen. It outlives the change of scene.</summary>
public sealed class GameCompleteManager : Component
{
    public bool Win;
    public int WinFaction;

    /// <summary>All who played, in the order of the match. The own entry is <see cref="MeCharacter"/>.</summary>
    public List<CharacterCompleteInfo> EndCharacterList = [];

    public Dictionary<PlayerItemType, int>? AwardDict;
    public Dictionary<MoneyReason, int>? MoneyReason;

    /// <summary>None as long as there is no result.</summary>
    public CharacterCompleteInfo? MeCharacter;

    /// <summary>
    /// What the own side has reached, and the best of the others: coins where everybody fights for himself. None in modes without such
    /// scores.
    /// </summary>
    public (int Own, int Other)? Scores;

    /// <summary>The best toys, by the numbers of their entities.</summary>
    public List<int> Mvp = [];

    /// <summary>The own place, from 0 on.</summary>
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
        Scores = ScoresIn(MeManager.MainGame, result.MeCharacter.Faction);
    }

    static (int Own, int Other)? ScoresIn(Game? game, int own)
    {
        if (game is not { Info.FactionPlayerCount.Count: > 1 } or GameVudur) return null;
        var others = game.Info.Factions.Where(side => side != own);
        return (ScoreOf(game, own), others.Max(side => ScoreOf(game, side)));
    }

    /// <summary>Where everybody fights for himself, coins decide.</summary>
    static int ScoreOf(Game game, int side)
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

/// <summary>Opens the window that shows the result of a match, in the scene that is there for it.</summary>
public class GameCompleteUI : Component
{
    protected override void WhenStarted()
    {
        try { ShowCompletePanel(); }
        catch (Exception e)
        {
            // Nothing else leads on from here.
            LogUtils.Error(e);
            LobbyManager.Instance.ReturnToLobby();
        }
    }

    protected override void WhenDestroyed() => GameCompleteManager.Instance.Clear();

    protected virtual void ShowCompletePanel()
    {
        var result = GameCompleteManager.Instance;
        if (result.MeCharacter == null) LobbyManager.Instance.ReturnToLobby();
        else if (result.CompleteType == GameCompleteType.Guide) GameGuideCompletePanel.Popup(result);
        else if (result.CompleteType == GameCompleteType.Vudur) GameIndividualCompletePanel.Popup(result);
        else GameTeamCompletePanel.Popup(result);
    }
}
