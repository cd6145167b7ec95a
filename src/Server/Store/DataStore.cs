using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>
/// Everything that the server stores, in one database file. The changes of a request are written in one transaction before any client is
/// notified, so if the server is killed, nothing that it has confirmed is lost. All records are also in memory, from which a damaged file
/// is written again.
/// </summary>
sealed class DataStore : IDisposable
{
    const int ReadOnly = 8, Corrupt = 11, Full = 13, CannotOpen = 14, NoDatabase = 26;

    /// <summary>
    /// Extended codes for a part of the file that the disk can't read, for a file that ends too early, and for a full disk at the start.
    /// </summary>
    const int UnreadableSector = 266, ShortRead = 522, NoRoomForIndex = 4874;

    static readonly TimeSpan CopyInterval = TimeSpan.FromDays(1), FirstCopyDelay = TimeSpan.FromHours(1);

    /// <summary>What SQLite appends to a database's name for its write-ahead log and the log's index.</summary>
    static readonly string[] logSuffixes = ["-wal", "-shm"];

    readonly string file, copyFile;
    readonly ITable[] tables;
    SqliteConnection? database;
    DateTime lastCopyTime;
    bool isCheckpointed;

    DataStore(string file)
    {
        (this.file, copyFile) = (file, Path.ChangeExtension(file, null) + "-copy.db");
        tables =
        [
            Accounts = new Table<Account>("accounts", nameof(Account.Player)),
            Teams = new Table<Team>("teams", nameof(Team.RowList)),
            Channels = new Table<ChatLog>("channels", nameof(ChatLog.Messages)),
            Notices = new Table<Notice>("notices", nameof(Notice.RetryTimes)),
            Feedback = new Table<Feedback>("feedback", nameof(Server.Feedback.Option)),
        ];
    }

    static DateTime Now => Host.Current.Time.GetUtcNow().UtcDateTime;

    public Table<Account> Accounts { get; }
    public Table<Team> Teams { get; }

    /// <summary>The latest messages of each chat channel, by the channel's id.</summary>
    public Table<ChatLog> Channels { get; }

    public Table<Notice> Notices { get; }
    public Table<Feedback> Feedback { get; }

    /// <summary>
    /// Opens a database file. If it is corrupt, it is renamed, and a new one is created with everything that can still be read. The rest
    /// comes from the daily copy, and if the file is missing, everything does.
    /// </summary>
    /// <exception cref="IOException">The file can't be used, or a record in it can't be read.</exception>
    public static DataStore Open(string file)
    {
        var store = new DataStore(file);
        try
        {
            store.Load();
            return store;
        }
        catch
        {
            store.database?.Dispose();
            throw;
        }
    }

    void Load()
    {
        FinishReplacement();
        // SQLite would take an empty file for a new database, but a failing disk may have left it behind.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 } && File.Exists(copyFile))
        {
            Recover();
            Replace();
            Host.Current.Log.Warning($"{file} was missing or empty, so the server continues with {DescribeCopy()}.");
        }
        else
        {
            database = Connect(file);
            try
            {
                Configure(database);
                Check(database);
                foreach (var table in tables) table.Load(database);
            }
            catch (Exception error) when (IsCorruption(error))
            {
                foreach (var table in tables) table.Clear();
                var details = Recover();
                ReplaceDamaged(error, details);
            }
            catch (SqliteException error)
            {
                throw Explain(error, file);
            }
            catch (IOException error)
            {
                var copy = File.Exists(copyFile) ? $" Otherwise rename the file: the next start then uses {DescribeCopy()}." : "";
                throw new IOException($"{error.Message} If a newer version of the game has used this file, update the game.{copy}", error);
            }
        }
        // A new database contains nothing worth copying yet, but don't wait a day, because players gain a lot on the first evening.
        lastCopyTime = Accounts.All.Count == 0 ? Now - CopyInterval + FirstCopyDelay : File.GetLastWriteTimeUtc(copyFile);
    }

    static void Configure(SqliteConnection database)
    {
        Execute(database, "PRAGMA journal_mode = WAL");
        Execute(database, "PRAGMA synchronous = NORMAL");
        // Recovery reads all pages, so those that are no longer used mustn't keep old records.
        Execute(database, "PRAGMA secure_delete = ON");
    }

    static SqliteConnection Connect(string file)
    {
        var database = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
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

    static object? Execute(SqliteConnection database, string sql)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar();
    }

    /// <exception cref="InvalidDataException">The file is damaged. SQLite might otherwise find only some of the records.</exception>
    static void Check(SqliteConnection database)
    {
        if (Execute(database, "PRAGMA quick_check(1)") is string problem and not "ok") throw new InvalidDataException(problem);
    }

    static bool IsCorruption(Exception error) =>
        error is InvalidDataException or OverflowException or SqliteException { SqliteErrorCode: Corrupt or NoDatabase }
            or SqliteException { SqliteExtendedErrorCode: UnreadableSector or ShortRead };

    static IOException Explain(SqliteException error, string file) => new(error.SqliteErrorCode switch
    {
        _ when error.SqliteExtendedErrorCode is Full or NoRoomForIndex => $"The disk is full: {file} can't be written.",
        ReadOnly => $"{file} can't be written: it or its folder is read-only.",
        CannotOpen => $"{file} can't be opened: it must be a file, in a folder that can be written to.",
        _ => $"{file} can't be used: {error.Message}",
    }, error);

    string DescribeCopy() => $"the copy {copyFile} of {File.GetLastWriteTime(copyFile):yyyy-MM-dd HH:mm}";

    /// <summary>Loads everything that can be read in a damaged file, and the rest from the daily copy.</summary>
    /// <returns>A description of what can't be read.</returns>
    string Recover()
    {
        if (File.Exists(file))
        {
            AddMissing(PageReader.Read(file, file + "-wal"), tables);
            // If the log belongs to another file, it hides pages of this one.
            AddOutdated(file);
        }
        List<string> replaced = File.Exists(copyFile) ? AddOutdated(copyFile) : [], lost = [.. Accounts.DescribeGaps()];
        return (replaced.Count == 0 ? "" : $" These records are from {DescribeCopy()}: {string.Join(", ", replaced)}.")
            + (lost.Count == 0 ? "" : $" These are lost: {string.Join(", ", lost)}.");

        // Leaves out teams, because their members have left them in the meantime and may be in others.
        List<string> AddOutdated(string source) => AddMissing(PageReader.Read(source), tables.Except([Teams]));

        static List<string> AddMissing(List<(int, string)> found, IEnumerable<ITable> tables) =>
            [.. tables.SelectMany(table => table.AddMissing(found))];
    }

    void ReplaceDamaged(Exception error, string details = "")
    {
        var backup = Replace();
        Host.Current.Log.Error($"{file} was damaged ({error.Message.TrimEnd('.')}). It was renamed to {backup}, and everything readable "
            + $"was recovered.{details}");
    }

    /// <summary>Replaces the database with a new one that contains all records in memory.</summary>
    /// <returns>The new name of the old file.</returns>
    string Replace()
    {
        SaveAs(RecoveredFile);
        database?.Dispose();
        var backup = FinishReplacement();
        database = Connect(file);
        Configure(database);
        return backup;
    }

    /// <summary>A complete new database that is about to replace the current one.</summary>
    string RecoveredFile => file + ".recovered";

    /// <summary>
    /// Puts a new database in place of the current one. SQLite would add the old write-ahead log to the new file and so damage it, so the
    /// log is renamed first. If the server is killed in between, the next start continues here.
    /// </summary>
    /// <returns>The new name of the old file.</returns>
    string FinishReplacement()
    {
        var backup = $"{file}.broken-{Host.Current.Time.GetLocalNow():yyyyMMdd-HHmmss}";
        if (!File.Exists(RecoveredFile)) return backup;
        foreach (var suffix in logSuffixes)
            if (File.Exists(file + suffix)) File.Move(file + suffix, backup + suffix, overwrite: true);
        if (File.Exists(file)) File.Replace(RecoveredFile, file, backup);
        else File.Move(RecoveredFile, file);
        return backup;
    }

    /// <summary>Saves all records in a new file, and gives it its name only once it is complete.</summary>
    void SaveAs(string path)
    {
        var newFile = path + ".new";
        File.Delete(newFile);
        try
        {
            using (var copy = Connect(newFile))
            {
                // The file needs no journal, because it is deleted if anything fails.
                Execute(copy, "PRAGMA journal_mode = OFF");
                Write(copy, all: true);
            }
            File.Move(newFile, path, overwrite: true);
        }
        catch (Exception error)
        {
            File.Delete(newFile);
            if (error is SqliteException problem) throw Explain(problem, newFile);
            throw;
        }
    }

    void Write(SqliteConnection target, bool all)
    {
        using var transaction = target.BeginTransaction();
        foreach (var table in tables) table.Write(target, transaction, all);
        transaction.Commit();
    }

    public void Commit()
    {
        if (!tables.Any(table => table.HasChanges)) return;
        try
        {
            Write(database!, all: false);
        }
        catch (SqliteException error) when (IsCorruption(error))
        {
            ReplaceDamaged(error);
        }
        catch (SqliteException error)
        {
            throw Explain(error, file);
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
            // The result isn't 0 if another process is reading the file, so that the log is still needed.
            isCheckpointed = Execute(database!, "PRAGMA wal_checkpoint(TRUNCATE)") is 0L;
        }
        catch (SqliteException)
        {
            // The disk may be full. Nothing is lost, and there may be room next time.
        }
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
        try
        {
            SaveAs(copyFile);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Host.Current.Log.Error($"The daily copy of the database failed. {error.Message}");
        }
        RepairDamage();
    }

    /// <summary>Writes the database again if its file has been damaged since the start. Only until the server ends, memory has everything.</summary>
    void RepairDamage()
    {
        try
        {
            try
            {
                if (!File.Exists(file)) throw new InvalidDataException("it was deleted");
                // The existing connection wouldn't notice any damage, because it keeps most pages in memory.
                using var reader = Connect(file);
                Check(reader);
            }
            catch (Exception error) when (IsCorruption(error))
            {
                ReplaceDamaged(error);
            }
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Host.Current.Log.Error($"{file} is damaged and can't be written again. {error.Message}");
        }
    }

    /// <summary>Undoes all changes since the last commit.</summary>
    public void Rollback()
    {
        foreach (var table in tables) table.Rollback();
    }

    public void Dispose()
    {
        RepairDamage();
        database!.Dispose();
    }
}
