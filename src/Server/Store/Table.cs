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
    readonly Dictionary<int, T> records = [];

    /// <summary>
    /// The saved state of all records that have changed since the last commit; null for new ones. It is kept in memory, because a database
    /// that can't be written may be unreadable as well.
    /// </summary>
    readonly Dictionary<int, string?> savedRecords = [];

    /// <exception cref="IOException">A record can't be read. Nothing is changed, so that it can be repaired.</exception>
    public Table(SqliteConnection database, string name)
    {
        this.name = name;
        using var command = database.CreateCommand();
        command.CommandText = $"CREATE TABLE IF NOT EXISTS {name} (id INTEGER PRIMARY KEY, record TEXT NOT NULL); "
            + $"SELECT id, record FROM {name}";
        using var rows = command.ExecuteReader();
        while (rows.Read())
        {
            var id = rows.GetInt32(0);
            try
            {
                records.Add(id, Parse(rows.GetString(1)));
            }
            catch (JsonException problem)
            {
                throw new IOException($"Record {id} of {name} in {database.DataSource} can't be read.", problem);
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
        using var next = corrupt.CreateCommand();
        next.CommandText = $"SELECT id, record FROM {name} WHERE id >= $id ORDER BY id LIMIT 1";
        var from = next.Parameters.Add("$id", SqliteType.Integer);
        var damaged = new List<string>();
        const long end = int.MaxValue + 1L;
        for (var id = 0L; id < end; id++)
        {
            var first = id;
            var row = ReadFrom(id);
            var isDamaged = row == null;
            row ??= ReadFrom(FindReadable(id))!;
            (id, var record) = row.Value;
            if (record != null) Add((int)id, record);
            if (isDamaged) damaged.Add(ReplaceDamaged((int)first, (int)(id - 1)));
        }
        return damaged;

        // Returns the first record with at least this id, no record after the last one, and null if the file is damaged there.
        (long Id, T? Record)? ReadFrom(long id)
        {
            if (id == end) return (end, null);
            from.Value = id;
            try
            {
                using var row = next.ExecuteReader();
                if (!row.Read()) return (end, null);
                var found = row.GetInt32(0);
                // The ids on a damaged page may be out of order.
                return found < id ? null : (found, Parse(row.GetString(1)));
            }
            catch (Exception error) when (error is JsonException or SqliteException)
            {
                return null;
            }
        }

        // Returns the first id after the damage. Ids can be far apart, so the search takes larger and larger steps, and then looks for the
        // exact id within the last one.
        long FindReadable(long firstDamaged)
        {
            var (low, high) = (firstDamaged, firstDamaged + 1);
            while (ReadFrom(high) == null) (low, high) = (high, Math.Min(end, high + 1 + (high - firstDamaged) / 64));
            while (high - low > 1)
            {
                var middle = (low + high) / 2;
                if (ReadFrom(middle) == null) low = middle;
                else high = middle;
            }
            return high;
        }

        string ReplaceDamaged(int first, int last)
        {
            if (copy != null) AddRange(copy, first, last);
            return last == int.MaxValue ? $"{name} from {first} on" : first == last ? $"{name} {first}" : $"{name} {first} to {last}";
        }
    }

    /// <summary>Adds the records with the given ids from another database, up to the first that can't be read.</summary>
    void AddRange(SqliteConnection database, int first, int last)
    {
        using var command = database.CreateCommand();
        command.CommandText = $"SELECT id, record FROM {name} WHERE id BETWEEN {first} AND {last}";
        try
        {
            using var rows = command.ExecuteReader();
            while (rows.Read()) Add(rows.GetInt32(0), Parse(rows.GetString(1)));
        }
        catch (Exception error) when (error is JsonException or SqliteException)
        {
            Host.Current.Log.Error($"The copy {database.DataSource} is damaged, too: {error.Message}");
        }
    }

    public void Rollback()
    {
        foreach (var (id, saved) in savedRecords)
        {
            if (saved != null) records[id] = Parse(saved);
            else records.Remove(id);
        }
        savedRecords.Clear();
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
