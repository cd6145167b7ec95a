namespace Common;

/// <summary>The rewards that a player owns and uses.</summary>
public sealed partial class Player
{
    /// <summary>Raised with the type and id of a reward that was received, removed or equipped.</summary>
    public event Action<Player, RewardType, int>? OnCollectionActive, OnCollectionRemove, OnCollectionEquip;

    /// <summary>Raised when there is a new reward to look at, or the player has looked at one.</summary>
    public event Action? OnNewCollectionUpdate;

    /// <summary>Returns the owned rewards of a type. For kits, which are counted instead, logs an error and returns null.</summary>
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

    /// <summary>
    /// Returns the number of copies of each owned reward, for types of which players can own several copies. For other types, logs an error
    /// and returns null.
    /// </summary>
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

    /// <returns>Whether the reward was added. False if it doesn't exist, or if the player already has it and can own only one.</returns>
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

    /// <summary>Removes a reward, or one copy if the player has several.</summary>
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

    /// <summary>Whether a reward can be equipped, not just owned.</summary>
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

    // ---- the selected character and its skin

    static bool IsCharacterOrSkin(RewardInfo reward) => reward.RewardType is RewardType.Character or RewardType.CharacterSkin;

    /// <summary>Whether a reward can be used: characters are selected for play, other types are equipped.</summary>
    public bool CanUse(RewardInfo reward) => IsCharacterOrSkin(reward) || CanCollectionEquip(reward);

    /// <summary>
    /// Whether a reward is in use. A character or a skin is in use if the player starts the next match with it. If the player doesn't own
    /// a skin's character yet, the skin only has to be equipped.
    /// </summary>
    public bool IsInUse(RewardInfo reward) => IsCharacterOrSkin(reward) && ActiveCharacterIds.Contains(reward.CharacterId)
        ? reward.CharacterId == CharacterClassId && reward.Id == GetSelectedSkin(CharacterClassId)
        : IsCollectionEquip(reward.Id, reward.RewardType);

    /// <summary>Uses a reward. Using a skin also selects its character; using a character removes its skin.</summary>
    public void Use(RewardInfo reward)
    {
        if (IsCharacterOrSkin(reward)) SelectCharacter(reward.Id);
        if (reward.RewardType == RewardType.Character) SelectedCharacterSkinId.Remove(reward.Id);
        EquipCollection(reward);
    }

    /// <summary>
    /// Buys a reward. A new character is selected immediately, because players who buy one want to play it. It wears the skin that was
    /// equipped for it before.
    /// </summary>
    public void Buy(RewardInfo reward)
    {
        Reward(reward);
        Award(new Dictionary<PlayerItemType, int> { [reward.ItemType] = -reward.Price });
        if (reward.RewardType != RewardType.Character) return;
        SelectCharacter(reward.Id);
        EquipCollection(reward);
    }

    /// <summary>Adds a reward from a chest. The first skin for an owned character is equipped immediately.</summary>
    /// <returns>Whether the reward was added.</returns>
    public bool ReceiveFromChest(RewardInfo reward)
    {
        if (!Reward(reward)) return false;
        if (reward.RewardType != RewardType.CharacterSkin || !ActiveCharacterIds.Contains(reward.CharacterId)) return true;
        var skinCount = ActiveCharacterSkinIds.Count(id => RewardInfo.Find(id)?.CharacterId == reward.CharacterId);
        if (skinCount == 1) EquipCollection(reward);
        return true;
    }

    /// <summary>
    /// Selects the character for the lobby and the next match, if the player owns it. A skin's id selects the character that the skin
    /// belongs to.
    /// </summary>
    public void SelectCharacter(int classId)
    {
        var reward = RewardInfo.Find(classId);
        var characterId = reward is { RewardType: RewardType.CharacterSkin } ? reward.CharacterId : classId;
        if (ActiveCharacterIds.Contains(characterId)) CharacterClassId = characterId;
    }

    public bool IsNewCollection(int id) => NewCollections.Contains(id);

    public void NotifyNewCollection(int id)
    {
        NewCollections.Add(id);
        OnNewCollectionUpdate?.Invoke();
    }

    /// <summary>Marks a reward as seen.</summary>
    public void NotifyClickCollection(int id) => NotifyClickCollection([id]);

    /// <summary>Marks all rewards of a type as seen.</summary>
    public void NotifyClickCollection(RewardType type) =>
        NotifyClickCollection(NewCollections.FindAll(id => RewardInfo.Find(id)?.RewardType == type));

    public void NotifyClickCollection(List<int> ids)
    {
        foreach (var id in ids) NewCollections.Remove(id);
        OnNewCollectionUpdate?.Invoke();
    }
}
