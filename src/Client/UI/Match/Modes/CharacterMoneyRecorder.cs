using Common;
using Engine;

namespace Client;

/// <summary>Ranks the players by their wealth, which includes the price of what they wear.</summary>
[StartOrder(HudOrder.Root)]
public sealed class CharacterMoneyRecorder : GameUIBase
{
    readonly List<CharacterEntity> myRankList = [];

    public event Action? OnMoneyRankChanged;

    /// <summary>The characters of all players, the richest first. Monsters are excluded.</summary>
    public IReadOnlyList<CharacterEntity> RankList => myRankList;

    public override void Init()
    {
        base.Init();
        var game = MeManager.MainGame!;
        foreach (var entity in game.EntityDict.Values) TryAdd(entity);
        this.Listen(game, nameof(game.OnAddEntity), MeManager_MainGame_OnAddEntity);
        this.Listen(game, nameof(game.OnRemoveEntity), MeManager_MainGame_OnRemoveEntity);
        UpdateRank();
    }

    bool TryAdd(GameEntity entity)
    {
        if (entity is not CharacterEntity { IsParticipant: true } character) return false;
        this.Listen(character, nameof(character.OnMoneyUpdated), UpdateRank);
        var actions = character.MyCharacter?.myActionAgent;
        if (actions != null) this.Listen(actions, nameof(actions.OnActionStart), UpdateRank);
        myRankList.Add(character);
        return true;
    }

    void MeManager_MainGame_OnAddEntity(GameEntity entity)
    {
        if (TryAdd(entity)) UpdateRank();
    }

    void MeManager_MainGame_OnRemoveEntity(int id)
    {
        if (MeManager.MainGame?.Find<CharacterEntity>(id) is not { } character || !myRankList.Remove(character)) return;
        this.StopListening(character);
        this.StopListening(character.MyCharacter?.myActionAgent);
        UpdateRank();
    }

    public void UpdateRank()
    {
        myRankList.Sort(static (l, r) => (Wealth.Of(r), r.Id).CompareTo((Wealth.Of(l), l.Id)));
        OnMoneyRankChanged?.Invoke();
    }

    /// <summary>Returns the richest character that is still playing, or null if there is none.</summary>
    public CharacterEntity? GetTop1Alive() => myRankList.Find(static character => character.IsPlaying);
}
