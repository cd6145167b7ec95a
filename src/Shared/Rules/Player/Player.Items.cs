namespace Common;

/// <summary>A player's money, scores, experience and chests, and the levels and ranks that depend on them.</summary>
public sealed partial class Player
{
    /// <summary>Raised when an amount has changed, before the level and ranks are updated.</summary>
    public event Action<Player, PlayerItemType>? OnPlayerItemUpdate;

    public int Money => PlayerItemGet(PlayerItemType.Money);
    public int Score => PlayerItemGet(PlayerItemType.Score);
    public int Exp => PlayerItemGet(PlayerItemType.Exp);
    public int HideScore => PlayerItemGet(PlayerItemType.HideScore);
    public int Diamond => PlayerItemGet(PlayerItemType.Diamond);
    public int Medal => PlayerItemGet(PlayerItemType.Medal);
    public int Chest => PlayerItemGet(PlayerItemType.Chest);

    /// <summary>Returns the stored amount, which may be negative.</summary>
    public int GetPlayerItem(PlayerItemType type) => ItemDict.GetValueOrDefault(type);

    /// <summary>Returns the amount, or 0 if it is negative.</summary>
    public int PlayerItemGet(PlayerItemType type) => Math.Max(0, GetPlayerItem(type));

    /// <summary>Sets an amount within its limits, and updates the level or rank that depends on it.</summary>
    /// <returns>Whether the amount has changed.</returns>
    public bool PlayerItemSet(PlayerItemType type, int value)
    {
        var before = PlayerItemGet(type);
        value = ClampPlayerItem(value, type);
        if (value == before) return false;
        ItemDict[type] = value;
        OnPlayerItemUpdate?.Invoke(this, type);
        switch (type)
        {
            case PlayerItemType.Score: UpdateRank(value > before); break;
            case PlayerItemType.HideScore: UpdateHideRank(value > before); break;
            case PlayerItemType.Exp: UpdateLevel(); break;
        }
        return true;
    }

    /// <summary>Limits an amount to the range of its type. Players can only have ten medals for each of their chests.</summary>
    public int ClampPlayerItem(int value, PlayerItemType type) =>
        MathUtils.Clamp(0, type == PlayerItemType.Medal ? Chest * Const.CHEST_NEED_MEDAL : Const.PlayerItemMaxValue[type], value);

    public void UpdateRank(bool scoreUp) => Rank = CalculateRank(Score, scoreUp);
    public void UpdateHideRank(bool scoreUp) => HideRank = CalculateRank(HideScore, scoreUp);
    public void UpdateLevel() => Level = PlayerLevelManager.Instance.CalcLevelByExp(Exp);

    static int CalculateRank(int score, bool scoreUp) => PlayerRankManager.Instance.CalcRankByScore(score, scoreUp ? 1 : 0);

    /// <summary>
    /// Adds amounts, which may be negative. A score of at most <see cref="Const.PROTECT_RANK_STAR"/> never decreases. Unknown types are
    /// ignored.
    /// </summary>
    /// <returns>Whether any amount has changed.</returns>
    public bool Award(IReadOnlyDictionary<PlayerItemType, int> awards)
    {
        var changed = false;
        foreach (var (type, amount) in awards)
        {
            if (!Const.PlayerItemMaxValue.ContainsKey(type)) continue;
            if (type == PlayerItemType.Score && amount <= 0 && Score <= Const.PROTECT_RANK_STAR) continue;
            changed |= PlayerItemSet(type, (int)Math.Clamp((long)PlayerItemGet(type) + amount, int.MinValue, int.MaxValue));
        }
        return changed;
    }

    /// <summary>Adds the chests of a gift, but only once for each gift.</summary>
    /// <returns>Whether the number of chests has changed.</returns>
    public bool RewardChest(int rewardChestId, int amount)
    {
        if (rewardChestId == RewardChestId) return false;
        RewardChestId = rewardChestId;
        return Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Chest] = amount });
    }
}
