using Common;
using Engine;

namespace Client;

/// <summary>Applies rewards and penalties to the player's record. Keeps the previous values, so that windows can show the change.</summary>
public sealed class AwardManager : Component
{
    public static AwardManager Instance { get; private set; } = null!;

    /// <summary>The player's rank before the last award or penalty.</summary>
    public int PreRank { get; private set; }

    /// <summary>The player's level before the last award or penalty.</summary>
    public int PreLevel { get; private set; }

    public Dictionary<PlayerItemType, int>? PreDict { get; private set; }
    public Dictionary<PlayerItemType, int>? AwardDict { get; private set; }
    public Dictionary<PlayerItemType, int>? AwardDictOnGameComplete { get; private set; }
    public Dictionary<PlayerItemType, int>? PunishDict { get; private set; }

    public event Action? OnPlayerAward, OnPlayerAwardOnGameComplete, OnPlayerPunish;

    protected override void WhenCreated() => Instance = this;

    public void RecordPre()
    {
        var player = MeManager.MainPlayer!;
        (PreRank, PreLevel, PreDict) = (player.Rank, player.Level, new(player.ItemDict));
    }

    public void Award(Dictionary<PlayerItemType, int> dict)
    {
        Apply(dict);
        AwardDict = dict;
        OnPlayerAward?.Invoke();
    }

    public void AwardOnGameComplete(Dictionary<PlayerItemType, int> dict)
    {
        Apply(dict);
        AwardDictOnGameComplete = new(dict);
        OnPlayerAwardOnGameComplete?.Invoke();
    }

    /// <param name="dict">The change of each item. Losses are negative.</param>
    public void Punish(Dictionary<PlayerItemType, int> dict)
    {
        Apply(dict);
        PunishDict = dict;
        OnPlayerPunish?.Invoke();
    }

    /// <summary>Returns how many items of a type the player had before the last change.</summary>
    public int GetPreValue(PlayerItemType type) => PreDict?.GetValueOrDefault(type) ?? 0;

    public void ClearAward() => AwardDict = null;
    public void ClearAwardOnGameComplete() => AwardDictOnGameComplete = null;
    public void ClearPunish() => PunishDict = null;

    public void ClearAll()
    {
        (PreRank, PreLevel, PreDict) = (0, 0, null);
        ClearAward();
        ClearAwardOnGameComplete();
        ClearPunish();
    }

    void Apply(Dictionary<PlayerItemType, int> dict)
    {
        RecordPre();
        MeManager.MainPlayer!.Award(dict);
    }
}
