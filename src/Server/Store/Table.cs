using System.Text.Json;
using System.Text.Json.Serialization;

namespace Server;

/// <summary>
/// Records of one kind by their id, all kept in memory. A commit of the <see cref="DataStore"/> writes the records that were added, edited
/// or removed, and a rollback restores their saved state.
/// </summary>
sealed class Table<T>(string name) : ITable where T : class
{
    static readonly JsonSerializerOptions json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    readonly Dictionary<int, T> records = [];

    /// <summary>
    /// The saved state of all records that have changed since the last commit; null for new ones. It is kept in memory, because a database
    /// that can't be written may be unreadable as well.
    /// </summary>
    readonly Dictionary<int, string?> savedRecords = [];

    public IReadOnlyCollection<T> All => records.Values;

    /// <summary>An unused id, higher than all others.</summary>
    public int NextId => records.Count == 0 ? 1 : records.Keys.Max() + 1;

    public string Name => name;
    public bool HasChanges => savedRecords.Count > 0;
    public IEnumerable<StoredRecord> Changes => savedRecords.Keys.Select(ToStored);
    public IEnumerable<StoredRecord> Records => records.Keys.Select(ToStored);

    /// <summary>Returns a record for reading, or null if the id is unknown.</summary>
    public T? Find(int id) => records.GetValueOrDefault(id);

    /// <summary>Returns a record for editing. Must be called before the record is changed, so that a rollback can restore it.</summary>
    public T Edit(int id)
    {
        KeepSaved(id);
        return records[id];
    }

    public T Add(int id, T record)
    {
        KeepSaved(id);
        return records[id] = record;
    }

    public void Remove(int id)
    {
        KeepSaved(id);
        records.Remove(id);
    }

    void KeepSaved(int id)
    {
        if (!savedRecords.ContainsKey(id)) savedRecords.Add(id, records.TryGetValue(id, out var record) ? ToJson(record) : null);
    }

    public void Load(DataFile file, bool isReversed)
    {
        foreach (var (_, id, text) in file.Read(name, isReversed))
        {
            if (records.ContainsKey(id)) continue;
            try
            {
                records.Add(id, Parse(text!));
            }
            catch (JsonException problem)
            {
                throw new IOException($"Record {id} of {name} in {file.Path} can't be read. If a newer version of the game has used this "
                    + "file, update the game. Otherwise rename the file: the next start then uses its copy.", problem);
            }
        }
    }

    public void ClearChanges() => savedRecords.Clear();

    public void Rollback()
    {
        foreach (var (id, saved) in savedRecords)
        {
            if (saved != null) records[id] = Parse(saved);
            else records.Remove(id);
        }
        savedRecords.Clear();
    }

    StoredRecord ToStored(int id) => new(name, id, records.TryGetValue(id, out var record) ? ToJson(record) : null);

    static T Parse(string text) => JsonSerializer.Deserialize<T>(text, json)!;
    static string ToJson(T record) => JsonSerializer.Serialize(record, json);
}

/// <summary>The operations that the store needs for each of its tables.</summary>
interface ITable
{
    string Name { get; }
    bool HasChanges { get; }

    /// <summary>The records that have changed since the last commit.</summary>
    IEnumerable<StoredRecord> Changes { get; }

    IEnumerable<StoredRecord> Records { get; }

    /// <summary>Adds the records of a file that aren't in memory yet, up to the first damaged part.</summary>
    /// <exception cref="IOException">A record can't be read, perhaps because a newer version of the game has written it.</exception>
    void Load(DataFile file, bool isReversed);

    void ClearChanges();
    void Rollback();
}
