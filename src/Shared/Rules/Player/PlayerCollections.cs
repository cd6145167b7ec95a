namespace Common;

/// <summary>What a player has collected and what he uses of it.</summary>
public sealed partial class Player
{
    /// <summary>Raised with the type and id of a thing that he got, gave away or chose.</summary>
    public event Action<Player, RewardType, int>? OnCollectionActive, OnCollectionRemove, OnCollectionEquip;

    /// <summary>Raised when there is something new to look at, or it was looked at.</summary>
    public event Action? OnNewCollectionUpdate;

    /// <summary>The things of a type that he owns; none, with an error in the log, for kits, which are counted.</summary>
    public List<int>? GetCollectionList(RewardType type)
    {
        switch (type)
        {
            case RewardType.Character: return ActiveCharacterIds;
            case RewardType.Emotion: return ActiveEmotionIds;
            case RewardType.ExtraAnimation: return ActiveAnimationIds;
            case RewardType.Spray: return ActiveSprayIds;
            case RewardType.WinAction: return ActiveWinActionIds;
            case RewardType.LoseAction: return ActiveLoseActionIds;
            case RewardType.MVPAction: return ActiveMVPActionIds;
            case RewardType.CharacterSkin: return ActiveCharacterSkinIds;
            case RewardType.PlayerIcon: return ActivePlayerIconIds;
            case RewardType.Voice: return ActiveVoiceIds;
        }
        LogUtils.Error($"reward type error: {type}");
        return null;
    }

    /// <summary>The counts of a type that he can own several of; none, with an error in the log, for other types.</summary>
    public Dictionary<int, int>? GetCollectionDict(RewardType type)
    {
        if (type == RewardType.WeaponKit) return ActiveWeaponKitIds;
        LogUtils.Error($"reward type error: {type}");
        return null;
    }

    public bool ExistCollection(int id)
    {
        if (RewardInfo.Find(id) is not { } reward) return false;
        if (reward.CanRepeat) return GetCollectionDict(reward.RewardType)?.GetValueOrDefault(id) > 0;
        return GetCollectionList(reward.RewardType)?.Contains(id) == true;
    }

    /// <returns>Whether he got something: the thing exists, and he didn't have it or can have several.</returns>
    public bool Reward(int id) => RewardInfo.Find(id) is { } reward && Reward(reward);

    public bool Reward(RewardInfo reward)
    {
        if (reward.CanRepeat)
        {
            if (GetCollectionDict(reward.RewardType) is not { } counts) return false;
            counts[reward.Id] = counts.GetValueOrDefault(reward.Id) + 1;
        }
        else
        {
            if (GetCollectionList(reward.RewardType) is not { } ids || ids.Contains(reward.Id)) return false;
            ids.Add(reward.Id);
        }
        OnCollectionActive?.Invoke(this, reward.RewardType, reward.Id);
        return true;
    }

    public bool ActiveCharacter(int characterClassId) => Reward(characterClassId);

    /// <summary>Takes a thing away, or one of several.</summary>
    public void RemoveReward(int id)
    {
        if (RewardInfo.Find(id) is not { } reward) return;
        if (reward.CanRepeat)
        {
            if (GetCollectionDict(reward.RewardType) is not { } counts || !counts.TryGetValue(id, out var count)) return;
            if (count > 1) counts[id] = count - 1;
            else counts.Remove(id);
        }
        else
        {
            GetCollectionList(reward.RewardType)?.Remove(id);
        }
        OnCollectionRemove?.Invoke(this, reward.RewardType, id);
    }

    /// <summary>Whether a thing is of a type that is chosen, not just owned.</summary>
    public bool CanCollectionEquip(RewardInfo reward) =>
        reward.RewardType is RewardType.WinAction or RewardType.LoseAction or RewardType.MVPAction or RewardType.CharacterSkin;

    public bool IsCollectionEquip(int id, RewardType type) => type switch
    {
        RewardType.WinAction => id == WinActionId,
        RewardType.LoseAction => id == LoseActionId,
        RewardType.MVPAction => id == MVPActionId,
        RewardType.CharacterSkin => SelectedCharacterSkinId.ContainsValue(id),
        _ => false,
    };

    public void EquipCollection(RewardInfo reward)
    {
        switch (reward.RewardType)
        {
            case RewardType.WinAction: EquipWinAction(reward); break;
            case RewardType.LoseAction: EquipLoseAction(reward); break;
            case RewardType.MVPAction: EquipMVPAction(reward); break;
            case RewardType.CharacterSkin: EquipCharacterSkin(reward); break;
        }
        OnCollectionEquip?.Invoke(this, reward.RewardType, reward.Id);
    }

    public void EquipWinAction(RewardInfo reward) => WinActionId = reward.Id;
    public void EquipLoseAction(RewardInfo reward) => LoseActionId = reward.Id;
    public void EquipMVPAction(RewardInfo reward) => MVPActionId = reward.Id;
    public void EquipCharacterSkin(RewardInfo reward) => SelectedCharacterSkinId[reward.CharacterId] = reward.Id;

    // ---- what stands in front: a toy in one of its looks, which plays

    static bool IsCharacterOrSkin(RewardInfo reward) => reward.RewardType is RewardType.Character or RewardType.CharacterSkin;

    /// <summary>Whether a thing is of a type that can be used: toys play, all others are put on.</summary>
    public bool CanUse(RewardInfo reward) => IsCharacterOrSkin(reward) || CanCollectionEquip(reward);

    public bool IsInUse(RewardInfo reward) => IsCharacterOrSkin(reward)
        ? reward.CharacterId == CharacterClassId && reward.Id == GetSelectedSkin(CharacterClassId)
        : IsCollectionEquip(reward.Id, reward.RewardType);

    /// <summary>Puts a thing on. A toy steps forward with it, and without any look when it is used itself.</summary>
    public void Use(RewardInfo reward)
    {
        if (IsCharacterOrSkin(reward)) SelectCharacter(reward.Id);
        if (reward.RewardType == RewardType.Character) SelectedCharacterSkinId.Remove(reward.Id);
        EquipCollection(reward);
    }

    /// <summary>Pays for a thing and gets it. Whoever buys a toy wants to play it.</summary>
    public void Buy(RewardInfo reward)
    {
        Reward(reward);
        Award(new Dictionary<PlayerItemType, int> { [reward.ItemType] = -reward.Price });
        if (reward.RewardType == RewardType.Character) Use(reward);
    }

    /// <summary>Gets a thing out of a chest. The first look of an own toy is worn at once.</summary>
    /// <returns>Whether he didn't have it.</returns>
    public bool ReceiveFromChest(RewardInfo reward)
    {
        if (!Reward(reward)) return false;
        if (reward.RewardType != RewardType.CharacterSkin || !ActiveCharacterIds.Contains(reward.CharacterId)) return true;
        var looks = ActiveCharacterSkinIds.Count(id => RewardInfo.Find(id)?.CharacterId == reward.CharacterId);
        if (looks == 1) EquipCollection(reward);
        return true;
    }

    /// <summary>
    /// The toy of his last match is his in the lobby, and in the next one until he chooses another. In a dress it is still the same toy.
    /// </summary>
    public void SelectCharacter(int classId)
    {
        var reward = RewardInfo.Find(classId);
        var toy = reward is { RewardType: RewardType.CharacterSkin } ? reward.CharacterId : classId;
        if (ActiveCharacterIds.Contains(toy)) CharacterClassId = toy;
    }

    public bool IsNewCollection(int id) => NewCollections.Contains(id);

    public void NotifyNewCollection(int id)
    {
        NewCollections.Add(id);
        OnNewCollectionUpdate?.Invoke();
    }

    /// <summary>He has looked at a thing.</summary>
    public void NotifyClickCollection(int id) => NotifyClickCollection([id]);

    /// <summary>He has looked at all things of a kind.</summary>
    public void NotifyClickCollection(RewardType type) =>
        NotifyClickCollection(NewCollections.FindAll(id => RewardInfo.Find(id)?.RewardType == type));

    public void NotifyClickCollection(List<int> ids)
    {
        foreach (var id in ids) NewCollections.Remove(id);
        OnNewCollectionUpdate?.Invoke();
    }
}
