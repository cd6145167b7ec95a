using System.Buffers.Binary;
using Common;
using Microsoft.Data.Sqlite;

namespace Server;

/// <summary>A record as it is stored. Its text is null if the record was removed.</summary>
readonly record struct StoredRecord(string Table, int Id, string? Text);

/// <summary>One of the two SQLite files of the <see cref="DataStore"/>.</summary>
/// <param name="tables">The names of all tables.</param>
sealed class DataFile(string path, IReadOnlyList<string> tables) : IDisposable
{
    const int ReadOnly = 8, Corrupt = 11, Full = 13, CannotOpen = 14, NoDatabase = 26;

    /// <summary>
    /// Extended codes for a part of the file that the disk can't read, a file that ends too early, and a full disk at the start.
    /// </summary>
    const int UnreadableSector = 266, ShortRead = 522, NoRoomForIndex = 4874;

    /// <summary>
    /// Selects records whose text isn't damaged. The game has always written valid JSON, which can't contain the byte FF, unlike erased
    /// flash memory.
    /// </summary>
    const string IsIntact = "json_valid(record) AND NOT instr(CAST(record AS BLOB), x'ff')";

    SqliteConnection? database;

    public string Path => path;

    /// <summary>The number of the last commit in the file, or 0 if it can't be read or an older version of the game wrote the file.</summary>
    public int LastCommit { get; private set; }

    /// <summary>
    /// Whether the server was stopped properly after the last commit, so that both files were complete. This is stored as a negative commit
    /// number, which the next commit replaces.
    /// </summary>
    public bool IsFinal { get; private set; }

    /// <summary>Describes what is wrong with the file, or null if nothing is known.</summary>
    public string? Damage { get; set; }

    /// <summary>Whether an error means that a file is damaged, and not just unavailable.</summary>
    public static bool IsDamage(Exception error) =>
        error is InvalidDataException or OverflowException or SqliteException { SqliteErrorCode: Corrupt or NoDatabase }
            or SqliteException { SqliteExtendedErrorCode: UnreadableSector or ShortRead };

    /// <summary>Opens the file and looks for damage. A missing file counts as damaged, and isn't created.</summary>
    /// <param name="isRequired">Whether to throw an exception if the file can't be used, but may be intact.</param>
    /// <exception cref="IOException">A required file can't be used.</exception>
    public void Open(bool isRequired)
    {
        try
        {
            if (!Exists()) throw new InvalidDataException("it was missing or empty");
            if (HasForeignLog())
            {
                // If the file itself is set aside as well, the log must not have its name, or SQLite would apply it there.
                File.Move(path + "-wal", GetBrokenPath(path + "-wal"));
                Host.Current.Log.Warning($"{path}-wal contains changes to another version of {path}, so the server doesn't use it, and keeps "
                    + "it with \"broken\" in its name.");
            }
            Connect();
            var version = Convert.ToInt32(Execute(database!, "PRAGMA user_version"));
            (LastCommit, IsFinal) = (Math.Abs(version), version < 0);
            CreateMissingTables(database!);
            // Without this check, SQLite may return too few records if a page is in the wrong place.
            if (Execute(database!, "PRAGMA quick_check(1)") is string result and not "ok")
                throw new InvalidDataException(result.Split('\n')[^1]);
            foreach (var table in tables)
                if (Execute(database!, $"SELECT id FROM {table} WHERE NOT ({IsIntact})") is { } id)
                    throw new InvalidDataException($"record {id} of {table} was unreadable");
        }
        catch (Exception error) when (!isRequired || IsDamage(error))
        {
            Damage = error.Message;
        }
    }

    /// <summary>
    /// Whether the write-ahead log belongs to another version of the file, because a backup was restored after the server had been killed.
    /// SQLite can't notice this, because a log doesn't name its database, and would mix the records of both.
    /// </summary>
    bool HasForeignLog()
    {
        // Positions in the first page of the file, which is also the first page in the log because each commit changes it.
        const int commitPosition = 60, openTimePosition = 68;
        const int firstFrame = 32, firstPage = firstFrame + 24;
        var log = path + "-wal";
        // If the first page of the file is damaged, the one in the log replaces it.
        if (!File.Exists(log) || ReadInt(log, firstFrame) != 1 || ReadInt(log, firstPage) != ReadInt(path, 0)) return false;
        if (ReadInt(log, firstPage + openTimePosition) != ReadInt(path, openTimePosition)) return true;
        // The file may also be a copy made while the server ran. A log begins with the commit after the last one in its file, or with an
        // earlier one if the server was killed while it merged the log into the file.
        return Math.Abs(ReadInt(log, firstPage + commitPosition)) > Math.Abs(ReadInt(path, commitPosition)) + 1;
    }

    /// <summary>Reads a number as SQLite stores it. Returns 0 if it can't be read.</summary>
    static int ReadInt(string file, int position)
    {
        try
        {
            using var handle = File.OpenHandle(file, share: FileShare.ReadWrite);
            Span<byte> bytes = stackalloc byte[sizeof(int)];
            return RandomAccess.Read(handle, bytes, position) == bytes.Length ? BinaryPrimitives.ReadInt32BigEndian(bytes) : 0;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }

    /// <summary>Returns the new name of a file that is set aside now.</summary>
    static string GetBrokenPath(string file) => $"{file}.broken-{Host.Current.Time.GetLocalNow():yyyyMMdd-HHmmss}";

    /// <summary>Whether there are changes that only the write-ahead log contains.</summary>
    bool HasLog => new FileInfo(path + "-wal") is { Exists: true, Length: > 0 };

    /// <summary>Whether the path exists. An empty file doesn't count, because SQLite treats it as a new database.</summary>
    public bool Exists() => Directory.Exists(path) || new FileInfo(path) is { Exists: true, Length: > 0 };

    /// <summary>Returns the intact records of a table in the order of their ids. Throws an error where the structure is damaged.</summary>
    public IEnumerable<StoredRecord> Read(string table, bool isReversed = false)
    {
        if (database == null) yield break;
        using var command = database.CreateCommand();
        command.CommandText = $"SELECT id, record FROM {table} WHERE {IsIntact} ORDER BY id {(isReversed ? "DESC" : "ASC")}";
        using var rows = command.ExecuteReader();
        while (rows.Read()) yield return new StoredRecord(table, rows.GetInt32(0), rows.GetString(1));
    }

    public IEnumerable<StoredRecord> ReadAll() => tables.SelectMany(table => Read(table));

    /// <summary>Writes changes in one transaction.</summary>
    public void Write(IEnumerable<StoredRecord> changes, int commit)
    {
        if (database == null) throw new InvalidDataException("it couldn't be written before");
        Write(database, changes, commit);
        LastCommit = commit;
    }

    /// <summary>Puts a new file with the given records in place of the current one, which is renamed if it is damaged.</summary>
    public void Replace(IEnumerable<StoredRecord> records, int commit)
    {
        var newPath = path + ".new";
        var oldPath = GetBrokenPath(path);
        try
        {
            File.Delete(newPath);
            using (var target = Connect(newPath))
            {
                // The file needs no journal, because it is deleted if anything fails.
                Execute(target, "PRAGMA journal_mode = OFF");
                Write(target, records, commit, isNew: true);
            }
            Dispose();
            // SQLite would add an old write-ahead log to the new file and so damage it.
            if (File.Exists(path + "-wal")) File.Move(path + "-wal", oldPath + "-wal", overwrite: true);
            if (Damage != null && File.Exists(path)) File.Replace(newPath, path, oldPath);
            else File.Move(newPath, path, overwrite: true);
        }
        catch
        {
            File.Delete(newPath);
            throw;
        }
        Connect();
        (LastCommit, Damage) = (commit, null);
    }

    /// <summary>Merges the write-ahead log into the file, so that the file can be copied on its own.</summary>
    public void Checkpoint()
    {
        // SQLite changes even an empty log, and so would keep the disk of an idle server awake.
        if (HasLog) TryExecute("PRAGMA wal_checkpoint(TRUNCATE)");
    }

    /// <summary>Sets <see cref="IsFinal"/> for the next start. To be called after the other file was closed.</summary>
    public void MarkFinal() => TryExecute($"PRAGMA user_version = {-LastCommit}");

    void TryExecute(string sql)
    {
        try
        {
            if (database != null) Execute(database, sql);
        }
        catch (Exception error) when (error is IOException || IsDamage(error))
        {
            // The disk may be full. Nothing is lost, and there may be room next time.
        }
    }

    public void Dispose()
    {
        database?.Dispose();
        database = null;
    }

    void Connect()
    {
        database = Connect(path);
        Execute(database, "PRAGMA journal_mode = WAL");
        Execute(database, "PRAGMA synchronous = NORMAL");
        Checkpoint();
        if (HasLog) return;
        // The log of all later changes contains the same time, so the next start can tell whether it belongs to the file.
        TryExecute($"PRAGMA application_id = {(int)Host.Current.Time.GetUtcNow().ToUnixTimeSeconds()}");
        Checkpoint();
    }

    void CreateMissingTables(SqliteConnection target)
    {
        foreach (var table in tables)
            Execute(target, $"CREATE TABLE IF NOT EXISTS {table} (id INTEGER PRIMARY KEY, record TEXT NOT NULL)");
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

    void Write(SqliteConnection target, IEnumerable<StoredRecord> changes, int commit, bool isNew = false)
    {
        try
        {
            using var transaction = target.BeginTransaction();
            if (isNew) CreateMissingTables(target);
            foreach (var (table, id, text) in changes)
            {
                if (text == null) Execute(target, $"DELETE FROM {table} WHERE id = $id", ("$id", id));
                else Execute(target, $"INSERT OR REPLACE INTO {table} (id, record) VALUES ($id, $text)", ("$id", id), ("$text", text));
            }
            Execute(target, $"PRAGMA user_version = {commit}");
            transaction.Commit();
        }
        catch (SqliteException error) when (!IsDamage(error))
        {
            throw Explain(error, target.DataSource);
        }
    }

    static object? Execute(SqliteConnection database, string sql, params ReadOnlySpan<(string Name, object Value)> parameters)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        foreach (var (name, value) in parameters) command.Parameters.AddWithValue(name, value);
        try
        {
            return command.ExecuteScalar();
        }
        catch (SqliteException error) when (!IsDamage(error))
        {
            throw Explain(error, database.DataSource);
        }
    }

    static IOException Explain(SqliteException error, string file) => new(error.SqliteErrorCode switch
    {
        _ when error.SqliteExtendedErrorCode is Full or NoRoomForIndex => $"The disk is full: {file} can't be written.",
        ReadOnly => $"{file} can't be written: it or its folder is read-only.",
        CannotOpen => $"{file} can't be opened: it must be a file, in a folder that can be written to.",
        _ => $"{file} can't be used: {error.Message}",
    }, error);
}
