namespace Common;

/// <summary>Knock-outs and scores of all characters of a match.</summary>
public sealed class PlayerKillRecorder : MySerializable
{
    public Dictionary<int, CharacterGameData?> CharacterGameDataDict = [];

    public event Action<CharacterGameData>? OnGameDataAdd;

    /// <summary>Raised with the character's id, also when there was nothing to remove.</summary>
    public event Action<int>? OnGameDataRemove;

    /// <summary>Raised with the record before and the new one.</summary>
    public event Action<CharacterGameData, CharacterGameData>? OnGameDataUpdated;

    public CharacterGameData? GetGameData(CharacterEntity character) => GetGameData(character.Id);
    public CharacterGameData? GetGameData(int characterId) => CharacterGameDataDict.GetValueOrDefault(characterId);

    /// <summary>Adds a record; nothing happens when the character has one.</summary>
    public void AddGameData(CharacterGameData data)
    {
        if (CharacterGameDataDict.TryAdd(data.CharacterId, data)) OnGameDataAdd?.Invoke(data);
    }

    public void RemoveGameData(int characterId)
    {
        CharacterGameDataDict.Remove(characterId);
        OnGameDataRemove?.Invoke(characterId);
    }

    /// <summary>Replaces a character's record; nothing happens when it has none.</summary>
    public void UpdateGameData(CharacterGameData data)
    {
        if (GetGameData(data.CharacterId) is not { } before) return;
        CharacterGameDataDict[data.CharacterId] = data;
        OnGameDataUpdated?.Invoke(before, data);
    }

    public void ClearListener() => (OnGameDataAdd, OnGameDataRemove, OnGameDataUpdated) = (null, null, null);

    public override void Fields(Wire w)
    {
        base.Fields(w);
        w.Dict(ref CharacterGameDataDict, As.UInt16, As.Record, With.ByteCount);
    }
}
