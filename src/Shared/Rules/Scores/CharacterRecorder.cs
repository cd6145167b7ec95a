namespace Common;

/// <summary>What a mode counts for each character in a match.</summary>
public abstract class CharacterRecorder<T> : MySerializable where T : CharacterRecord
{
    protected Dictionary<int, T?> Records = [];

    public event Action<T>? OnDataAdd, OnDataUpdate;

    /// <summary>Raised with the character's id, even if there was nothing to remove.</summary>
    public event Action<int>? OnDataRemove;

    public T? GetGameData(CharacterEntity character) => GetGameData(character.Id);
    public T? GetGameData(int characterId) => Records.GetValueOrDefault(characterId);

    /// <summary>Adds a record, unless the character already has one.</summary>
    public void AddData(T data)
    {
        if (Records.TryAdd(data.CharacterId, data)) OnDataAdd?.Invoke(data);
    }

    public void RemoveData(int characterId)
    {
        Records.Remove(characterId);
        OnDataRemove?.Invoke(characterId);
    }

    /// <summary>Adds a record, or replaces the one that the character has.</summary>
    public void UpdateData(T data)
    {
        Records[data.CharacterId] = data;
        OnDataUpdate?.Invoke(data);
    }

    public void ClearListener() => (OnDataAdd, OnDataUpdate, OnDataRemove) = (null, null, null);

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref Records, Codecs.Int32, Codecs.Record);
    }
}

/// <summary>What each character carries in the mine mode.</summary>
public sealed class PlayerMineRecorder : CharacterRecorder<CharacterMineData>
{
    public Dictionary<int, CharacterMineData?> CharacterMineDataDict => Records;

    /// <summary>Returns how much all characters of a side carry together.</summary>
    public int GetFactionMine(int faction) => Records.Values.Where(data => data?.Faction == faction).Sum(data => data!.MineCount);
}

/// <summary>The stars of each character in the star mode.</summary>
public sealed class PlayerStarRecorder : CharacterRecorder<CharacterStarData>
{
    public Dictionary<int, CharacterStarData?> CharacterStarDataDict => Records;
}

/// <summary>How many monsters each character has knocked out. For changes, listen to <see cref="GameMonsterDefence"/>.</summary>
public sealed class MonsterKillRecorder : CharacterRecorder<MonsterKillData>
{
    public Dictionary<int, MonsterKillData?> DataDict => Records;
}
