using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Everything that the server stores, in one database file. The changes of a request are written in one transaction before any client is
/// notified, so if the server is killed, nothing that it has confirmed is lost.
/// </summary>
sealed class DataStore : IDisposable
{
    const int OutOfMemory = 7, ReadOnly = 8, Corrupt = 11, Full = 13, CannotOpen = 14, TooBig = 18, NoDatabase = 26;

    /// <summary>
    /// Extended codes for a part of the file that the disk can't read, for a file that ends too early, and for a full disk at the start.
    /// </summary>
    const int UnreadableSector = 266, ShortRead = 522, NoRoomForIndex = 4874;

    static readonly TimeSpan CopyInterval = TimeSpan.FromDays(1), FirstCopyDelay = TimeSpan.FromHours(1);

    /// <summary>What SQLite appends to a database's name for its write-ahead log and the log's index.</summary>
    static readonly string[] logSuffixes = ["-wal", "-shm"];

    readonly SqliteConnection database;
    readonly string copyFile;
    readonly ITable[] tables;
    DateTime lastCopyTime;
    bool isCheckpointed;

    /// <summary>
    /// Opens a database file. If it is corrupt, it is renamed, and a new one is created with everything that can still be read. The rest
    /// comes from the daily copy, and if the file is missing, everything does.
    /// </summary>
    /// <exception cref="IOException">The file can't be used, or a record in it can't be read.</exception>
    public static DataStore Open(string file)
    {
        // SQLite would take an empty file for a new database, but a failing disk may have left it behind.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 } && File.Exists(GetCopyFile(file)))
        {
            var recovered = Recover(GetCopyFile(file), file, out _);
            // SQLite would add the changes in an old write-ahead log to the new file, and so damage it.
            foreach (var suffix in logSuffixes) File.Delete(file + suffix);
            File.Move(recovered, file, overwrite: true);
            Host.Current.Log.Warning($"{file} was missing or empty, so the server continues with {DescribeCopy(file)}.");
        }
        var database = Connect(file, SqliteOpenMode.ReadWriteCreate);
        try
        {
            return new DataStore(database);
        }
        catch (Exception error) when (IsCorruption(error, database))
        {
            database.Dispose();
            var recovered = Recover(file, file, out var damaged);
            var backup = $"{file}.broken-{Host.Current.Time.GetLocalNow():yyyyMMdd-HHmmss}";
            foreach (var suffix in logSuffixes)
                if (File.Exists(file + suffix)) File.Move(file + suffix, backup + suffix);
            // Replace the file in one step. If it were missing after a power failure, the next start would ignore what was recovered.
            File.Replace(recovered, file, backup);
            var rest = File.Exists(GetCopyFile(file)) ? $"was taken from {DescribeCopy(file)}, without later changes" : "is lost";
            Host.Current.Log.Error($"{file} was damaged ({error.Message.TrimEnd('.')}). It was renamed to {backup}, and everything "
                + $"readable was recovered.{(damaged.Count == 0 ? "" : $" The rest {rest}: {string.Join(", ", damaged)}.")}");
            return new DataStore(Connect(file, SqliteOpenMode.ReadWrite));
        }
        catch (Exception error)
        {
            database.Dispose();
            if (error is SqliteException problem) throw Explain(problem, file);
            if (error is not IOException) throw;
            var copy = File.Exists(GetCopyFile(file)) ? $" Otherwise rename the file: the next start then uses {DescribeCopy(file)}." : "";
            throw new IOException($"{error.Message} If a newer version of the game has used this file, update the game.{copy}", error);
        }
    }

    /// <summary>
    /// Writes everything readable in a damaged file to a new one, and takes the rest from the daily copy. Until the caller replaces the
    /// database with the new file, nothing is changed, so that a full disk or a power failure can't make the loss worse.
    /// </summary>
    /// <param name="damaged">The records that can't be read.</param>
    /// <returns>The path of the new file.</returns>
    static string Recover(string source, string file, out List<string> damaged)
    {
        var newFile = file + ".new";
        foreach (var suffix in (string[])["", .. logSuffixes]) File.Delete(newFile + suffix);
        using var reader = Connect(source, SqliteOpenMode.ReadOnly);
        using var copy = File.Exists(GetCopyFile(file)) ? Connect(GetCopyFile(file), SqliteOpenMode.ReadOnly) : null;
        try
        {
            using var database = Connect(newFile, SqliteOpenMode.ReadWriteCreate);
            var store = new DataStore(database);
            damaged = [.. store.tables.SelectMany(table => table.Recover(reader, copy))];
            store.Commit();
            // The caller moves only the database file, so it must be complete. On a full disk, closing the database wouldn't fail.
            store.MergeLog();
            return newFile;
        }
        catch (SqliteException error)
        {
            throw Explain(error, newFile);
        }
    }

    static string GetCopyFile(string file) => Path.ChangeExtension(file, null) + "-copy.db";

    static string DescribeCopy(string file) =>
        $"the copy {GetCopyFile(file)} of {File.GetLastWriteTime(GetCopyFile(file)):yyyy-MM-dd HH:mm}";

    static SqliteConnection Connect(string file, SqliteOpenMode mode)
    {
        var database = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = file, Mode = mode, Pooling = false }.ToString());
        try
        {
            database.Open();
            return database;
        }
        catch (SqliteException error)
        {
            database.Dispose();
            throw Explain(error, file);
        }
    }

    /// <summary>
    /// Whether the file is corrupt. If a record is intact, but unknown to this version of the game, the file is left alone.
    /// </summary>
    static bool IsCorruption(Exception error, SqliteConnection database)
    {
        if (error is InvalidDataException or SqliteException { SqliteErrorCode: Corrupt or NoDatabase }
            or SqliteException { SqliteExtendedErrorCode: UnreadableSector or ShortRead }) return true;
        // A record whose length is damaged can seem to be huge.
        if (error is SqliteException { SqliteErrorCode: not (TooBig or OutOfMemory) }) return false;
        using var check = database.CreateCommand();
        check.CommandText = "PRAGMA quick_check(1)";
        return check.ExecuteScalar() is not "ok";
    }

    static IOException Explain(SqliteException error, string file) => new(error.SqliteErrorCode switch
    {
        _ when error.SqliteExtendedErrorCode is Full or NoRoomForIndex => $"The disk is full: {file} can't be written.",
        ReadOnly => $"{file} can't be written: it or its folder is read-only.",
        CannotOpen => $"{file} can't be opened: it must be a file, in a folder that can be written to.",
        Corrupt or NoDatabase => $"{file} is damaged. Restart the server, which then recovers everything that can be read.",
        _ => $"{file} can't be used: {error.Message}",
    }, error);

    DataStore(SqliteConnection database)
    {
        this.database = database;
        copyFile = GetCopyFile(database.DataSource);
        using (var command = database.CreateCommand())
        {
            command.CommandText = "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL";
            command.ExecuteNonQuery();
        }
        tables =
        [
            Accounts = new Table<Account>(database, "accounts", isPermanent: true),
            Teams = new Table<Team>(database, "teams"),
            Channels = new Table<ChatLog>(database, "channels"),
            Notices = new Table<Notice>(database, "notices"),
            Feedback = new Table<Feedback>(database, "feedback"),
        ];
        // A new database contains nothing worth copying yet, but don't wait a day, because players gain a lot on the first evening.
        lastCopyTime = Accounts.All.Count == 0 ? Now - CopyInterval + FirstCopyDelay : File.GetLastWriteTimeUtc(copyFile);
    }

    static DateTime Now => Host.Current.Time.GetUtcNow().UtcDateTime;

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
    /// Merges the write-ahead log into the database file. A few changes would otherwise stay in the log for weeks. Afterwards the file can
    /// be copied, or replaced with an old copy, on its own. Takes a moment.
    /// </summary>
    public void Checkpoint()
    {
        if (isCheckpointed) return;
        try
        {
            isCheckpointed = MergeLog();
        }
        catch (SqliteException)
        {
            // The disk may be full. Nothing is lost, and there may be room next time.
        }
    }

    /// <summary>Moves the contents of the write-ahead log into the database file.</summary>
    /// <returns>False if another process is reading the file, so that the log is still needed.</returns>
    bool MergeLog()
    {
        using var command = database.CreateCommand();
        command.CommandText = "PRAGMA wal_checkpoint(TRUNCATE)";
        return command.ExecuteScalar() is 0L;
    }

    /// <summary>
    /// Once a day, copies the database to a second file, from which <see cref="Open"/> takes what it can't read in the first. Takes a
    /// moment.
    /// </summary>
    public void CopyDaily()
    {
        // The system clock may have been wrong when the last copy was made, so the time of that copy can be in the future.
        if ((Now - lastCopyTime).Duration() < CopyInterval) return;
        lastCopyTime = Now;
        var newFile = copyFile + ".new";
        try
        {
            // Replace the old copy only when the new one is complete, because the disk may be full or the database damaged.
            File.Delete(newFile);
            using var command = database.CreateCommand();
            command.CommandText = "VACUUM INTO $file";
            command.Parameters.AddWithValue("$file", newFile);
            command.ExecuteNonQuery();
            File.Move(newFile, copyFile, overwrite: true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            var reason = error is SqliteException problem ? Explain(problem, database.DataSource).Message : error.Message;
            Host.Current.Log.Error($"The daily copy of the database failed. {reason}");
            File.Delete(newFile);
        }
    }

    /// <summary>Undoes all changes since the last commit.</summary>
    public void Rollback()
    {
        foreach (var table in tables) table.Rollback();
    }

    public void Dispose() => database.Dispose();
}
