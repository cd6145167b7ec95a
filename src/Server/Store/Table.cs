using System.Text.Json;
using System.Text.Json.Serialization;
using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Records of one kind by their id, all kept in memory. A commit of the <see cref="DataStore"/> writes the records that were added, edited
/// or removed, and a rollback restores their saved state.
/// </summary>
/// <param name="property">A property that records of other kinds don't have.</param>
sealed class Table<T>(string name, string property) : ITable where T : class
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

    public bool HasChanges => savedRecords.Count > 0;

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

    public void Load(SqliteConnection database)
    {
        Create(database);
        using var command = database.CreateCommand();
        command.CommandText = $"SELECT id, record FROM {name}";
        using var rows = command.ExecuteReader();
        while (rows.Read())
        {
            var (id, record) = (rows.GetInt32(0), rows.GetString(1));
            try
            {
                records.Add(id, Parse(record));
            }
            catch (JsonException problem)
            {
                var message = $"Record {id} of {name} in {database.DataSource} can't be read.";
                throw IsDamaged(record) ? new InvalidDataException(message, problem) : new JsonException(message, problem);
            }
        }
    }

    void Create(SqliteConnection database)
    {
        using var command = database.CreateCommand();
        command.CommandText = $"CREATE TABLE IF NOT EXISTS {name} (id INTEGER PRIMARY KEY, record TEXT NOT NULL)";
        command.ExecuteNonQuery();
    }

    public void Write(SqliteConnection database, bool all)
    {
        if (all) Create(database);
        IEnumerable<int> ids = all ? records.Keys : savedRecords.Keys;
        foreach (var id in ids)
        {
            using var command = database.CreateCommand();
            command.Parameters.AddWithValue("$id", id);
            if (records.TryGetValue(id, out var record))
            {
                command.CommandText = $"INSERT OR REPLACE INTO {name} (id, record) VALUES ($id, $record)";
                command.Parameters.AddWithValue("$record", ToJson(record));
            }
            else command.CommandText = $"DELETE FROM {name} WHERE id = $id";
            command.ExecuteNonQuery();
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

    public void Clear() => records.Clear();

    public IEnumerable<string> AddMissing(IEnumerable<(int Id, string Text)> found)
    {
        var added = new List<int>();
        foreach (var (id, text) in found)
        {
            if (records.ContainsKey(id) || IsDamaged(text)) continue;
            try
            {
                records.Add(id, Parse(text));
                added.Add(id);
            }
            catch (JsonException) { } // The damage has changed the type of a value.
        }
        // In a row of consecutive ids, the difference between id and index is the same.
        var ranges = added.Order().Index().GroupBy(pair => pair.Item - pair.Index, pair => pair.Item);
        return ranges.Select(ids => Describe(ids.First(), ids.Last()));
    }

    /// <summary>Describes the ids that are missing between the existing ones.</summary>
    public IEnumerable<string> DescribeGaps()
    {
        int[] ids = [0, .. records.Keys.Order()];
        return ids.Zip(ids.Skip(1)).Where(pair => pair.Second > pair.First + 1).Select(pair => Describe(pair.First + 1, pair.Second - 1));
    }

    string Describe(int firstId, int lastId) => firstId == lastId ? $"{name} {firstId}" : $"{name} {firstId} to {lastId}";

    /// <summary>
    /// Whether a text isn't a record of this table. No version of the game writes invalid JSON, or bytes that aren't text.
    /// </summary>
    bool IsDamaged(string record)
    {
        if (record.Contains('\uFFFD') || !HasProperty(record)) return true;
        try
        {
            using var document = JsonDocument.Parse(record);
            return false;
        }
        catch (JsonException)
        {
            return true;
        }
    }

    T Parse(string record) =>
        HasProperty(record) ? JsonSerializer.Deserialize<T>(record, json)! : throw new JsonException($"{property} is missing.");

    bool HasProperty(string record) => record.Contains($"\"{property}\":");
    static string ToJson(T record) => JsonSerializer.Serialize(record, json);
}

/// <summary>The operations that the store needs for each of its tables.</summary>
interface ITable
{
    bool HasChanges { get; }

    /// <exception cref="InvalidDataException">A record is damaged.</exception>
    /// <exception cref="JsonException">A record can't be read, perhaps because a newer version of the game has written it.</exception>
    void Load(SqliteConnection database);

    /// <param name="all">Whether to write all records instead of only the changes.</param>
    void Write(SqliteConnection database, bool all);
    void ClearChanges();
    void Rollback();
    void Clear();

    /// <summary>Adds those records of a damaged file or a copy that belong to this table, are intact and aren't in it yet.</summary>
    /// <returns>Descriptions of the added records.</returns>
    IEnumerable<string> AddMissing(IEnumerable<(int Id, string Text)> found);
}
