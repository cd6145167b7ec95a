using System.Data;
using System.Text.Json;
using Common;
using Microsoft.Data.Sqlite;
using SQLitePCL;
using static Server.SqliteFile;

namespace Server;

/// <summary>
/// Everything that the server stores, in one database file. The changes of a request are written in one transaction before any client is
/// notified, so if the server is killed, nothing that it has confirmed is lost. All records are also in memory, from which a damaged file
/// is written again.
/// </summary>
sealed class DataStore : IDisposable
{
    const int NoCheckpointOnClose = 1006;

    static readonly TimeSpan CopyInterval = TimeSpan.FromDays(1);

    /// <summary>When the first copy is made, and how long each copy can wait for the end of a match.</summary>
    static readonly TimeSpan FirstCopyDelay = TimeSpan.FromHours(1), MaxCopyDelay = TimeSpan.FromHours(1);

    /// <summary>What SQLite appends to a database's name for its write-ahead log and the log's index.</summary>
    static readonly string[] logSuffixes = ["-wal", "-shm"];

    readonly string file, copyFile;
    readonly ITable[] tables;
    SqliteConnection? database;
    DateTime lastCopyTime;
    bool isCheckpointed;

    string LogFile => file + "-wal";

    /// <summary>A complete new database that is about to replace a damaged one.</summary>
    string RecoveredFile => file + ".recovered";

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

    /// <summary>
    /// How long ago the last copy was made. Its time can be in the future, because the system clock may have been wrong then.
    /// </summary>
    TimeSpan CopyAge => (Now - lastCopyTime).Duration();

    /// <summary>Whether the daily copy shouldn't wait any longer for a quiet moment.</summary>
    public bool IsCopyOverdue => CopyAge > CopyInterval + MaxCopyDelay;

    public Table<Account> Accounts { get; }
    public Table<Team> Teams { get; }

    /// <summary>The latest messages of each chat channel, by the channel's id.</summary>
    public Table<ChatLog> Channels { get; }

    public Table<Notice> Notices { get; }
    public Table<Feedback> Feedback { get; }

    /// <summary>
    /// Opens a database file. If it is damaged, it is renamed, and a new one is created with everything that can still be read. The rest
    /// comes from the daily copy, and if the file is missing, everything does.
    /// </summary>
    /// <exception cref="IOException">The file can't be used, or a record in it can't be read.</exception>
    public static DataStore Open(string file)
    {
        var store = new DataStore(Path.GetFullPath(file));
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
        if (!File.Exists(file) && File.Exists(copyFile))
        {
            Recover();
            Replace();
            Host.Current.Log.Warning($"{file} was missing, so the server continues with {DescribeCopy()}.");
        }
        else
        {
            try
            {
                ReadTables();
            }
            catch (Exception error) when (IsDamage(error))
            {
                // Keep the write-ahead log until everything is recovered.
                if (database != null) raw.sqlite3_db_config(database.Handle, NoCheckpointOnClose, 1, out _);
                foreach (var table in tables) table.Clear();
                ReplaceDamaged(error.Message, Recover());
            }
            catch (SqliteException error)
            {
                throw Explain(error, file);
            }
            catch (JsonException error)
            {
                var copy = File.Exists(copyFile) ? $" Otherwise rename the file: the next start then uses {DescribeCopy()}." : "";
                throw new IOException($"{error.Message} If a newer version of the game has used this file, update the game.{copy}", error);
            }
        }
        // A new database contains nothing worth copying yet, but don't wait a day, because players gain a lot on the first evening.
        lastCopyTime = Accounts.All.Count == 0 ? Now - CopyInterval + FirstCopyDelay : File.GetLastWriteTimeUtc(copyFile);
    }

    void ReadTables()
    {
        // SQLite would take an empty file for a new database, and ignore everything behind a damaged part of the log.
        if (new FileInfo(file) is { Exists: true, Length: 0 } && (File.Exists(copyFile) || File.Exists(LogFile)))
            throw new InvalidDataException("it was empty");
        if (PageReader.IsLogDamaged(LogFile)) throw new InvalidDataException("its write-ahead log has a gap");
        OpenDatabase();
        if (FindDamage(database!) is { } damage) throw new InvalidDataException(damage);
        foreach (var table in tables) table.Load(database!);
    }

    void OpenDatabase()
    {
        database = Connect(file);
        Execute(database, "PRAGMA journal_mode = WAL");
        Execute(database, "PRAGMA synchronous = NORMAL");
        // Erase deleted records, because recovery reads all pages.
        Execute(database, "PRAGMA secure_delete = ON");
    }

    string DescribeCopy() => $"the copy {copyFile} of {File.GetLastWriteTime(copyFile):yyyy-MM-dd HH:mm}";

    /// <summary>Loads everything that can be read in a damaged file, and the rest from the daily copy.</summary>
    /// <returns>A description of what can't be read.</returns>
    string Recover()
    {
        if (File.Exists(file))
        {
            AddMissing(PageReader.ReadRecords(file, HasForeignLog() ? null : LogFile), tables);
            // A damaged log can hide pages of the file.
            AddOutdated(file);
        }
        List<string> replaced = File.Exists(copyFile) ? AddOutdated(copyFile) : [], lost = [.. Accounts.DescribeGaps()];
        return (replaced.Count == 0 ? "" : $" These records are from {DescribeCopy()}: {string.Join(", ", replaced)}.")
            + (lost.Count == 0 ? "" : $" These are lost: {string.Join(", ", lost)}.");

        // Leaves out teams, because their members have left them in the meantime and may be in others.
        List<string> AddOutdated(string source) => AddMissing(PageReader.ReadRecords(source), tables.Except([Teams]));

        static List<string> AddMissing(List<(int, string)> found, IEnumerable<ITable> tables) =>
            [.. tables.SelectMany(table => table.AddMissing(found))];
    }

    /// <summary>
    /// Whether the file is only damaged together with its write-ahead log. The log then belongs to another file, perhaps to one that was
    /// replaced with an old copy.
    /// </summary>
    bool HasForeignLog()
    {
        if (database == null || FindDamage(database) == null) return false;
        using var fileAlone = Connect($"{new Uri(file).AbsoluteUri}?immutable=1");
        return FindDamage(fileAlone) == null;
    }

    void ReplaceDamaged(string damage, string details = "")
    {
        var backup = Replace();
        var oldFile = File.Exists(backup) ? $" The old file was renamed to {backup}." : "";
        Host.Current.Log.Error($"{file} was damaged ({damage.TrimEnd('.')}). Everything readable was recovered.{details}{oldFile}");
    }

    /// <summary>Replaces the database with a new one that contains all records in memory.</summary>
    /// <returns>The new name of the old file.</returns>
    string Replace()
    {
        SaveAs(RecoveredFile);
        database?.Dispose();
        var backup = FinishReplacement();
        OpenDatabase();
        return backup;
    }

    /// <summary>
    /// Puts the recovered file in place of the current one. SQLite would add the old write-ahead log to the new file and so damage it, so
    /// the log is renamed first. If the server is killed in between, the next start continues here.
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
            using (var target = Connect(newFile))
            {
                // The file needs no journal, because it is deleted if anything fails.
                Execute(target, "PRAGMA journal_mode = OFF");
                Write(target, all: true);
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
        foreach (var table in tables) table.Write(target, all);
        transaction.Commit();
    }

    public void Commit()
    {
        if (!tables.Any(table => table.HasChanges)) return;
        try
        {
            Write(database!, all: false);
        }
        catch (Exception error) when (IsDamage(error) || database!.State != ConnectionState.Open)
        {
            // The connection is closed if an earlier attempt to replace the file has failed.
            ReplaceDamaged(error.Message);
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
        catch (Exception error) when (error is SqliteException or IOException)
        {
            // The disk may be full. Nothing is lost, and there may be room next time.
        }
    }

    /// <summary>
    /// Once a day, saves a copy of the database in a second file, from which <see cref="Open"/> takes what it can't read in the first.
    /// Takes a moment.
    /// </summary>
    public void CopyDaily()
    {
        if (CopyAge < CopyInterval) return;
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

    /// <summary>Writes the database again from memory if its file was damaged or deleted since the start.</summary>
    void RepairDamage()
    {
        try
        {
            string? damage = "it was missing or empty";
            if (new FileInfo(file) is { Exists: true, Length: > 0 })
            {
                // The existing connection wouldn't notice any damage, because it keeps most pages in memory.
                using var reader = Connect(file);
                damage = FindDamage(reader);
            }
            if (damage != null) ReplaceDamaged(damage);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Host.Current.Log.Error($"{file} may be damaged, and wasn't written again. {error.Message}");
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
