/*
 * Extends the match with the current wave's index and a record of monster kills, both serialised
 * after the base state. The Fire methods only notify listeners and change neither, so callers must
 * update the state themselves.
 */
namespace Common;

/// <summary>A mode in which monsters attack in waves.</summary>
public class GameMonsterDefence : Game
{
    /// <summary>Passes the index of the wave.</summary>
    public event Action<int>? OnBatchStart, OnBatchEnd;
    public event Action<MonsterKillData>? OnMonsterKillDataUpdate, OnMonsterKillDataAdd;
    /// <summary>Passes the character's id.</summary>
    public event Action<int>? OnMonsterKillDataRemove;

    public int BatchIndex;
    public MonsterKillRecorder MonsterKillRecorder = new();

    public void FireBatchStart(int batch) => OnBatchStart?.Invoke(batch);
    public void FireBatchEnd(int batch) => OnBatchEnd?.Invoke(batch);
    public void FireMonsterKillDataAdd(MonsterKillData data) => OnMonsterKillDataAdd?.Invoke(data);
    public void FireMonsterKillDataUpdate(MonsterKillData data) => OnMonsterKillDataUpdate?.Invoke(data);
    public void FireMonsterKillDataRemove(int characterId) => OnMonsterKillDataRemove?.Invoke(characterId);

    public override void Fields(Serializer w)
    {
        // The base part comes first because it resolves Info; reading and writing share this
        // sequence, so a changed order breaks the exchange with peers using the old one.
        base.Fields(w);
        w.Int32(ref BatchIndex);
        w.RequiredRecord(ref MonsterKillRecorder);
    }
}
