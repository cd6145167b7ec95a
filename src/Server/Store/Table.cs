using System.Text.Json;
using System.Text.Json.Serialization;
using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Records of one kind by their id, all kept in memory. A commit of the <see cref="DataStore"/> writes the records that were added, edited
/// or removed, and a rollback restores their saved state.
/// </summary>
sealed class Table<T> : ITable where T : class
{
    static readonly JsonSerializerOptions json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingNull,
    };

    readonly string name;
    readonly bool isPermanent;
    readonly Dictionary<int, T> records = [];

    /// <summary>
    /// The saved state of all records that have changed since the last commit; null for new ones. It is kept in memory, because a database
    /// that can't be written may be unreadable as well.
    /// </summary>
    readonly Dictionary<int, string?> savedRecords = [];

    /// <param name="isPermanent">Whether records are never removed.</param>
    /// <exception cref="InvalidDataException">A record is damaged.</exception>
    /// <exception cref="IOException">
    /// A record can't be read, perhaps because a newer version of the game has written it. Nothing is changed, so that it can be repaired.
    /// </exception>
    public Table(SqliteConnection database, string name, bool isPermanent = false)
    {
        (this.name, this.isPermanent) = (name, isPermanent);
        using var command = database.CreateCommand();
        command.CommandText = $"CREATE TABLE IF NOT EXISTS {name} (id INTEGER PRIMARY KEY, record TEXT NOT NULL); "
            + $"SELECT id, record FROM {name}";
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
                throw IsDamaged(record) ? new InvalidDataException(message, problem) : new IOException(message, problem);
            }
        }
    }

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

    public void Write(SqliteConnection database, SqliteTransaction transaction)
    {
        foreach (var id in savedRecords.Keys)
        {
            using var command = database.CreateCommand();
            command.Transaction = transaction;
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

    public IEnumerable<string> Recover(SqliteConnection corrupt, SqliteConnection? copy)
    {
        var damaged = AddReadable(corrupt, 0, int.MaxValue);
        if (copy != null)
        {
            var lost = damaged.SelectMany(ids => AddReadable(copy, ids.First, ids.Last)).Select(Describe).ToList();
            if (lost.Count > 0)
                Host.Current.Log.Error($"The copy {copy.DataSource} is damaged. These records are lost: {string.Join(", ", lost)}.");
            // Damage can also make records disappear without an error.
            if (isPermanent) AddReadable(copy, 0, int.MaxValue);
        }
        return damaged.Select(Describe);

        string Describe((int First, int Last) ids) =>
            ids.Last == int.MaxValue ? $"{name} from {ids.First} on"
            : ids.First == ids.Last ? $"{name} {ids.First}"
            : $"{name} {ids.First} to {ids.Last}";
    }

    /// <summary>Adds the records with the given ids from another database, except damaged ones and those that are already here.</summary>
    /// <returns>The ids of the damaged records, as ranges. Some of these ids may be unused.</returns>
    List<(int First, int Last)> AddReadable(SqliteConnection database, int firstId, int lastId)
    {
        using var select = database.CreateCommand();
        select.CommandText = $"SELECT id, record FROM {name} WHERE id >= $id ORDER BY id";
        var from = select.Parameters.Add("$id", SqliteType.Integer);
        var damaged = new List<(int, int)>();
        var end = lastId + 1L;
        long id = firstId;
        while (!TryRead(id, AddRecord))
        {
            var first = id;
            id = FindReadable(first);
            damaged.Add(((int)first, (int)(id - 1)));
        }
        return damaged;

        bool AddRecord(int recordId, T record)
        {
            if (!records.ContainsKey(recordId)) Add(recordId, record);
            id = recordId + 1L;
            return true;
        }

        // Reads the records from an id on, until the function returns false. Returns false if the file is damaged there.
        bool TryRead(long startId, Func<int, T, bool> use)
        {
            if (startId == end) return true;
            // A search for an id can skip damaged pages without an error. Reading from the very beginning can't.
            from.Value = startId == 0 ? long.MinValue : startId;
            try
            {
                using var rows = select.ExecuteReader();
                for (var minId = startId; rows.Read(); minId++)
                {
                    var recordId = rows.GetInt64(0);
                    // The ids on a damaged page may be out of order, or much too high.
                    if (recordId < minId || recordId > int.MaxValue) return false;
                    if (recordId > lastId || !use((int)recordId, Parse(rows.GetString(1)))) return true;
                    minId = recordId;
                }
                return true;
            }
            catch (Exception error) when (IsUnreadable(error))
            {
                return false;
            }
        }

        // Returns the id of the first record with at least this id, the end if there is none, and null if the file is damaged there.
        long? FindFrom(long startId)
        {
            var found = end;
            var isReadable = TryRead(startId, (recordId, _) =>
            {
                found = recordId;
                return false;
            });
            return isReadable ? found : null;
        }

        // Returns the id of the first record after the damage. Ids can be far apart, so the search takes larger and larger steps, and then
        // looks for the exact id within the last one.
        long FindReadable(long firstDamaged)
        {
            var (low, high) = (firstDamaged, firstDamaged + 1);
            while (FindFrom(high) == null) (low, high) = (high, Math.Min(end, high + 1 + (high - firstDamaged) / 64));
            while (high - low > 1)
            {
                var middle = (low + high) / 2;
                if (FindFrom(middle) == null) low = middle;
                else high = middle;
            }
            return FindFrom(high)!.Value;
        }
    }

    /// <summary>Whether an error means that a record is damaged. On a damaged page, a record can also be null.</summary>
    static bool IsUnreadable(Exception error) => error is JsonException or SqliteException or InvalidOperationException;

    public void Rollback()
    {
        foreach (var (id, saved) in savedRecords)
        {
            if (saved != null) records[id] = Parse(saved);
            else records.Remove(id);
        }
        savedRecords.Clear();
    }

    /// <summary>Whether a record isn't valid JSON, or contains bytes that aren't text. No version of the game writes such records.</summary>
    static bool IsDamaged(string record)
    {
        if (record.Contains('\uFFFD')) return true;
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

    static T Parse(string record) => JsonSerializer.Deserialize<T>(record, json)!;
    static string ToJson(T record) => JsonSerializer.Serialize(record, json);
}

/// <summary>The operations that the store needs for each of its tables.</summary>
interface ITable
{
    bool HasChanges { get; }
    void Write(SqliteConnection database, SqliteTransaction transaction);
    void ClearChanges();

    /// <summary>Adds all records that can be read from a corrupt file, and takes the others from a copy, if there is one.</summary>
    /// <returns>The records that can't be read.</returns>
    IEnumerable<string> Recover(SqliteConnection corrupt, SqliteConnection? copy);

    void Rollback();
}
