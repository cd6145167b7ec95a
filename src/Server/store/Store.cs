using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// All that the server remembers, in one database file. What a request changes is written in one transaction before anybody hears of
/// it, so a server that is killed has lost nothing that it had confirmed.
/// </summary>
sealed class Store : IDisposable
{
    const int Corrupt = 11, NoDatabase = 26;

    readonly SqliteConnection database;
    readonly ITable[] tables;

    /// <summary>Opens a file. One that is damaged is put aside, and a new one begins.</summary>
    public static Store Open(string file)
    {
        var database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        try
        {
            return new Store(database);
        }
        catch (SqliteException error) when (error.SqliteErrorCode is Corrupt or NoDatabase)
        {
            database.Dispose();
            var aside = $"{file}.broken-{Host.Current.Time.GetLocalNow():yyyyMMdd-HHmmss}";
            foreach (var part in (string[])["", "-wal", "-shm"])
                if (File.Exists(file + part)) File.Move(file + part, aside + part);
            Host.Current.Log.Error($"The accounts in {file} can't be read: {error.Message} They are kept as {aside}, and new ones begin.");
            return Open(file);
        }
        catch
        {
            database.Dispose();
            throw;
        }
    }

    Store(SqliteConnection database)
    {
        this.database = database;
        database.Open();
        using (var command = database.CreateCommand())
        {
            command.CommandText = "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL";
            command.ExecuteNonQuery();
        }
        tables =
        [
            Accounts = new Table<Account>(database, "accounts"),
            Teams = new Table<Team>(database, "teams"),
            Channels = new Table<ChatLog>(database, "channels"),
            Notices = new Table<Notice>(database, "notices"),
            Feedback = new Table<Feedback>(database, "feedback"),
        ];
    }

    public Table<Account> Accounts { get; }
    public Table<Team> Teams { get; }

    /// <summary>The last lines of each chat channel, by its id.</summary>
    public Table<ChatLog> Channels { get; }

    public Table<Notice> Notices { get; }
    public Table<Feedback> Feedback { get; }

    public void Commit()
    {
        if (!tables.Any(table => table.HasChanges)) return;
        using var transaction = database.BeginTransaction();
        foreach (var table in tables) table.Write(database, transaction);
        transaction.Commit();
        foreach (var table in tables) table.Forget();
    }

    /// <summary>Undoes all changes since the last commit.</summary>
    public void TakeBack()
    {
        foreach (var table in tables) table.TakeBack(database);
    }

    public void Dispose() => database.Dispose();
}
