using System.Text.Json;
using System.Text.Json.Serialization;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Records of one kind by their number, all kept in memory. What is added, removed or taken for a change is written with the next commit
/// of the <see cref="Store"/>, or goes back to its last written state.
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
    readonly HashSet<int> changed = [];

    /// <exception cref="IOException">A record can't be read. Nothing is changed, so that it can be mended.</exception>
    public Table(SqliteConnection database, string name)
    {
        this.name = name;
        using var command = database.CreateCommand();
        command.CommandText = $"CREATE TABLE IF NOT EXISTS {name} (id INTEGER PRIMARY KEY, record TEXT NOT NULL); SELECT id, record FROM {name}";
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
                throw new IOException($"Record {id} of {name} in {database.DataSource} can't be read: {problem.Message}", problem);
            }
        }
    }

    public IReadOnlyCollection<T> All => records.Values;

    /// <summary>A number above all that are in use.</summary>
    public int NextId => records.Count == 0 ? 1 : records.Keys.Max() + 1;

    public bool HasChanges => changed.Count > 0;

    /// <summary>A record to read; none for an unknown number.</summary>
    public T? Find(int id) => records.GetValueOrDefault(id);

    /// <summary>A record to change. It must be asked for before the change.</summary>
    public T Change(int id)
    {
        changed.Add(id);
        return records[id];
    }

    public T Add(int id, T record)
    {
        changed.Add(id);
        return records[id] = record;
    }

    public void Remove(int id)
    {
        records.Remove(id);
        changed.Add(id);
    }

    public void Write(SqliteConnection database, SqliteTransaction transaction)
    {
        foreach (var id in changed)
        {
            using var command = database.CreateCommand();
            command.Transaction = transaction;
            command.Parameters.AddWithValue("$id", id);
            if (records.TryGetValue(id, out var record))
            {
                command.CommandText = $"INSERT OR REPLACE INTO {name} (id, record) VALUES ($id, $record)";
                command.Parameters.AddWithValue("$record", JsonSerializer.Serialize(record, json));
            }
            else command.CommandText = $"DELETE FROM {name} WHERE id = $id";
            command.ExecuteNonQuery();
        }
    }

    public void Forget() => changed.Clear();

    public void TakeBack(SqliteConnection database)
    {
        foreach (var id in changed)
        {
            using var command = database.CreateCommand();
            command.CommandText = $"SELECT record FROM {name} WHERE id = $id";
            command.Parameters.AddWithValue("$id", id);
            if (command.ExecuteScalar() is string record) records[id] = Parse(record);
            else records.Remove(id);
        }
        changed.Clear();
    }

    static T Parse(string record) => JsonSerializer.Deserialize<T>(record, json)!;
}

/// <summary>What the store does with each of its tables.</summary>
interface ITable
{
    bool HasChanges { get; }
    void Write(SqliteConnection database, SqliteTransaction transaction);
    void Forget();
    void TakeBack(SqliteConnection database);
}
