using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Everything that the server stores, in one database file. The changes of a request are written in one transaction before any client is
/// notified, so if the server is killed, nothing that it has confirmed is lost.
/// </summary>
sealed class DataStore : IDisposable
{
    const int ReadOnly = 8, Corrupt = 11, Full = 13, CannotOpen = 14, NoDatabase = 26;

    readonly SqliteConnection database;
    readonly ITable[] tables;
    bool isCheckpointed;

    /// <summary>
    /// Opens a database file. If it is corrupt, it is renamed, and a new one is created with everything that can still be read.
    /// </summary>
    /// <exception cref="IOException">The file can't be used, or a record in it can't be read.</exception>
    public static DataStore Open(string file)
    {
        var database = Connect(file, SqliteOpenMode.ReadWriteCreate);
        try
        {
            return new DataStore(database);
        }
        catch (Exception error) when (IsCorruption(error, database))
        {
            database.Dispose();
            var backup = $"{file}.broken-{Host.Current.Time.GetLocalNow():yyyyMMdd-HHmmss}";
            foreach (var suffix in (string[])["", "-wal", "-shm"])
                if (File.Exists(file + suffix)) File.Move(file + suffix, backup + suffix);
            var store = Open(file);
            var lost = store.Recover(backup);
            Host.Current.Log.Error($"{file} is damaged: {error.Message} It was renamed to {backup}, and all readable data was recovered."
                + (lost.Count == 0 ? "" : $" Lost: {string.Join(", ", lost)}."));
            return store;
        }
        catch (Exception error)
        {
            database.Dispose();
            if (error is SqliteException problem) throw Explain(problem, file);
            throw;
        }
    }

    static SqliteConnection Connect(string file, SqliteOpenMode mode) =>
        new(new SqliteConnectionStringBuilder { DataSource = file, Mode = mode, Pooling = false }.ToString());

    /// <summary>
    /// Whether the file itself is corrupt. If only a record is invalid, the file is left alone, so that it can be repaired.
    /// </summary>
    static bool IsCorruption(Exception error, SqliteConnection database)
    {
        if (error is SqliteException problem) return problem.SqliteErrorCode is Corrupt or NoDatabase;
        using var check = database.CreateCommand();
        check.CommandText = "PRAGMA quick_check(1)";
        return check.ExecuteScalar() is not "ok";
    }

    static IOException Explain(SqliteException error, string file) => new(error.SqliteErrorCode switch
    {
        Full => $"The disk is full: {file} can't be written.",
        ReadOnly => $"{file} can't be written: it or its folder is read-only.",
        CannotOpen => $"{file} can't be opened: it must be a file, in a folder that can be written to.",
        _ => $"{file} can't be used: {error.Message}",
    }, error);

    DataStore(SqliteConnection database)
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

    /// <summary>The latest messages of each chat channel, by the channel's id.</summary>
    public Table<ChatLog> Channels { get; }

    public Table<Notice> Notices { get; }
    public Table<Feedback> Feedback { get; }

    public void Commit()
    {
        if (!tables.Any(table => table.HasChanges)) return;
        try
        {
            using var transaction = database.BeginTransaction();
            foreach (var table in tables) table.Write(database, transaction);
            transaction.Commit();
        }
        catch (SqliteException error)
        {
            throw Explain(error, database.DataSource);
        }
        foreach (var table in tables) table.ClearChanges();
        isCheckpointed = false;
    }

    /// <summary>
    /// Moves the contents of the write-ahead log into the database file. A few changes would otherwise stay in the log for weeks.
    /// Afterwards the file can be copied, or replaced with an old copy, on its own. Takes a moment.
    /// </summary>
    public void Checkpoint()
    {
        if (isCheckpointed) return;
        using var command = database.CreateCommand();
        command.CommandText = "PRAGMA wal_checkpoint(TRUNCATE)";
        try
        {
            // Anything but 0 means that another process is reading the file, so try again later.
            isCheckpointed = command.ExecuteScalar() is 0L;
        }
        catch (SqliteException)
        {
            // The disk may be full. Nothing is lost, and there may be room next time.
        }
    }

    /// <summary>Undoes all changes since the last commit.</summary>
    public void Rollback()
    {
        foreach (var table in tables) table.Rollback(database);
    }

    public void Dispose() => database.Dispose();

    /// <returns>The records that can't be read.</returns>
    List<string> Recover(string corruptFile)
    {
        using var corrupt = Connect(corruptFile, SqliteOpenMode.ReadOnly);
        corrupt.Open();
        var lost = tables.SelectMany(table => table.Recover(corrupt)).ToList();
        Commit();
        return lost;
    }
}
