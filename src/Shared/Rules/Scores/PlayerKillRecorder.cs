namespace Common;

/// <summary>The knock-outs and scores of all characters in a match.</summary>
public sealed class PlayerKillRecorder : MySerializable
{
    public Dictionary<int, CharacterGameData?> CharacterGameDataDict = [];

    /// <summary>The hits on entities that have no record, such as monsters.</summary>
    readonly Dictionary<int, List<HitRecord>> hitsOnOthers = [];

    public event Action<CharacterGameData>? OnGameDataAdd;

    /// <summary>Raised with the character's id, even if there was nothing to remove.</summary>
    public event Action<int>? OnGameDataRemove;

    /// <summary>Raised with the old and the new record.</summary>
    public event Action<CharacterGameData, CharacterGameData>? OnGameDataUpdated;

    public CharacterGameData? GetGameData(CharacterEntity character) => GetGameData(character.Id);
    public CharacterGameData? GetGameData(int characterId) => CharacterGameDataDict.GetValueOrDefault(characterId);

    /// <summary>Adds a record, unless the character already has one.</summary>
    public void AddGameData(CharacterGameData data)
    {
        if (CharacterGameDataDict.TryAdd(data.CharacterId, data)) OnGameDataAdd?.Invoke(data);
    }

    public void RemoveGameData(int characterId)
    {
        CharacterGameDataDict.Remove(characterId);
        OnGameDataRemove?.Invoke(characterId);
    }

    /// <summary>Replaces a character's record, if it has one.</summary>
    public void UpdateGameData(CharacterGameData data)
    {
        if (GetGameData(data.CharacterId) is not { } before) return;
        MergeCounts(data, before);
        CharacterGameDataDict[data.CharacterId] = data;
        OnGameDataUpdated?.Invoke(before, data);
    }

    /// <summary>Counts a hit on an enemy.</summary>
    /// <param name="healthFraction">The fraction of the target's health that the hit cost.</param>
    public void CountHit(int target, int source, float healthFraction) =>
        GetHits(target).Add(new HitRecord(source, TimeManager.Instance.GetTime(), healthFraction));

    /// <summary>Counts a knock-out, and an assist for all others who have hurt the victim.</summary>
    /// <param name="killer">The id of the killer; 0 if there is none.</param>
    public void CountKnockOut(int victim, int killer)
    {
        if (killer != victim && GetGameData(killer) is { } killerData) killerData.KillCount++;
        if (GetGameData(victim) is { } data) data.DieCount++;
        var hits = GetHits(victim);
        var helpers = hits.Where(hit => hit.Hp > 0 && hit.Id != killer).Select(hit => hit.Id);
        foreach (var helper in helpers.Distinct())
            if (GetGameData(helper) is { } other) other.HelpCount++;
        hits.Clear();
        hitsOnOthers.Remove(victim);
    }

    /// <summary>Returns all counts so far, for clients that haven't seen every hit.</summary>
    public GameDataCountsMsg GetCounts()
    {
        var counts = new GameDataCountsMsg();
        foreach (var (id, data) in CharacterGameDataDict)
            if (data != null) (counts.Kills[id], counts.Helps[id], counts.Falls[id]) = data.Counts;
        return counts;
    }

    public void SetCounts(GameDataCountsMsg counts)
    {
        foreach (var (id, data) in CharacterGameDataDict)
        {
            var newCounts = (counts.Kills.GetValueOrDefault(id), counts.Helps.GetValueOrDefault(id), counts.Falls.GetValueOrDefault(id));
            if (data == null || newCounts == data.Counts) continue;
            data.Counts = newCounts;
            OnGameDataUpdated?.Invoke(data, data);
        }
    }

    /// <summary>Merges the counts of an earlier copy of the match, because the client has received the whole match again.</summary>
    public void MergeCounts(PlayerKillRecorder before)
    {
        foreach (var data in CharacterGameDataDict.Values)
            if (data != null && before.GetGameData(data.CharacterId) is { } old) MergeCounts(data, old);
    }

    List<HitRecord> GetHits(int character)
    {
        if (GetGameData(character) is { } data) return data.HitRecordList;
        if (!hitsOnOthers.TryGetValue(character, out var hits)) hitsOnOthers[character] = hits = [];
        return hits;
    }

    static void MergeCounts(CharacterGameData data, CharacterGameData old)
    {
        data.KillCount = Math.Max(data.KillCount, old.KillCount);
        data.HelpCount = Math.Max(data.HelpCount, old.HelpCount);
        data.DieCount = Math.Max(data.DieCount, old.DieCount);
        if (data != old) data.HitRecordList.AddRange(old.HitRecordList);
    }

    public void ClearListener() => (OnGameDataAdd, OnGameDataRemove, OnGameDataUpdated) = (null, null, null);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref CharacterGameDataDict, Codecs.UInt16, Codecs.Record, CollectionOptions.CountAsByte);
    }
}
