using Common;

namespace Server;

/// <summary>
/// Everything that the server stores. All records are in memory. Each commit writes the changed ones to a main file and then to a second
/// file, the twin, before any client is notified. So nothing that the server has confirmed is lost if it is killed or a file is damaged.
/// </summary>
sealed class DataStore : IDisposable
{
    static readonly TimeSpan TwinRetryInterval = TimeSpan.FromMinutes(1);

    readonly ITable[] tables;
    readonly DataFile main, twin;

    /// <summary>When the last attempt to write the twin failed, or null if it succeeded.</summary>
    long? twinFailureTime;

    DataStore(string file)
    {
        tables =
        [
            Accounts = new Table<Account>("accounts"),
            Teams = new Table<Team>("teams"),
            Channels = new Table<ChatLog>("channels"),
            Notices = new Table<Notice>("notices"),
            Feedback = new Table<Feedback>("feedback"),
        ];
        string[] names = [.. tables.Select(table => table.Name)];
        (main, twin) = (new DataFile(file, names), new DataFile(Path.ChangeExtension(file, null) + "-copy.db", names));
    }

    public Table<Account> Accounts { get; }
    public Table<Team> Teams { get; }

    /// <summary>The latest messages of each chat channel, by the channel's id.</summary>
    public Table<ChatLog> Channels { get; }

    public Table<Notice> Notices { get; }
    public Table<Feedback> Feedback { get; }

    IEnumerable<StoredRecord> Records => tables.SelectMany(table => table.Records);

    /// <summary>Opens a database file and its twin. If one is damaged, missing or outdated, it is written again from the other.</summary>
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
            store.Dispose();
            throw;
        }
    }

    void Load()
    {
        var isNew = !main.Exists() && !twin.Exists();
        main.Open(isRequired: true);
        twin.Open(isRequired: main.Damage != null);
        // Usually the newer file counts. But if the server was stopped properly, an older main file can only be a restored backup. And if
        // only the twin counts commits, an older version of the game has replaced the main file since.
        if (main.Damage == null && main.LastCommit < twin.LastCommit && (twin.IsFinal || main.LastCommit == 0))
        {
            main.Write([], twin.LastCommit);
            main.Checkpoint();
        }

        // A killed server may have written its last commit only to the main file. Older versions of the game didn't count commits, and
        // their second file was up to a day old, so it only replaces records that the main file has lost.
        var isTwinCurrent = twin.LastCommit > 0 && twin.LastCommit >= main.LastCommit - 1;
        // Even an intact file can be outdated, because SQLite ignores everything after a damaged part of a write-ahead log.
        var isTwinBetter = twin.LastCommit > main.LastCommit || main.Damage != null && isTwinCurrent;
        if (!TryRead(isTwinBetter ? twin : main)) TryRead(isTwinBetter ? main : twin);

        if (isNew) main.Replace([], 1);
        else if (isTwinBetter || main.Damage != null)
        {
            var result = isTwinCurrent && twin.Damage == null
                ? $"All records were in {twin.Path}."
                : $"{twin.Path} was damaged, too, or out of date. If players miss anything, restore a backup.";
            if (main.Damage == null) result += " If you had just restored a backup, stop the server and restore it again.";
            ReplaceMain(main.Damage ?? "its latest changes were missing", result);
        }
        WriteTwin(() =>
        {
            var isSameCommit = twin.Damage == null && twin.LastCommit == main.LastCommit;
            if (isSameCommit && twin.ReadAll().SequenceEqual(main.ReadAll())) return;
            if (isSameCommit && twin.LastCommit > 0)
            {
                // The disk may also have lost something in the main file, so keep the other version.
                twin.Damage = $"it differed from {main.Path}";
                Host.Current.Log.Warning($"{main.Path} was edited or restored, so the server now uses it as it is. The previous data is "
                    + "kept in a file with \"broken\" in its name. To return to it, stop the server and rename that file to "
                    + $"{Path.GetFileName(main.Path)}.");
            }
            else if (twin.Damage != null && twin.Exists())
                Host.Current.Log.Warning($"There was a problem with {twin.Path}, so the server writes it again: {twin.Damage}");
            twin.Replace(main.ReadAll(), main.LastCommit);
        });
    }

    /// <summary>Adds all records of a file that aren't in memory yet and can be read.</summary>
    /// <returns>Whether the file is intact.</returns>
    bool TryRead(DataFile file)
    {
        foreach (var table in tables)
        {
            // SQLite can't read past a damaged part, so continue from the other end.
            foreach (var isReversed in (bool[])[false, true])
            {
                try
                {
                    table.Load(file, isReversed);
                    break;
                }
                catch (Exception error) when (DataFile.IsDamage(error))
                {
                    file.Damage ??= error.Message;
                }
            }
        }
        return file.Damage == null;
    }

    /// <summary>Writes the main file again from memory.</summary>
    void ReplaceMain(string damage, string result = "Nothing is lost.")
    {
        main.Damage = damage;
        main.Replace(Records, Math.Max(main.LastCommit, twin.LastCommit) + 1);
        Host.Current.Log.Error($"{main.Path} was damaged ({damage.TrimEnd('.')}), so the server has written it again. {result} "
            + "Damaged files are kept with \"broken\" in their names.");
    }

    /// <summary>Writes to the twin. If this fails, the server continues without it until <see cref="Maintain"/> succeeds.</summary>
    void WriteTwin(Action write)
    {
        try
        {
            write();
            twinFailureTime = null;
        }
        catch (Exception error)
        {
            if (twinFailureTime == null)
                Host.Current.Log.Error($"The server continues without {twin.Path}, and will try to write it again. {error.Message}");
            twinFailureTime = Host.Current.Time.GetTimestamp();
        }
    }

    public void Commit()
    {
        if (!tables.Any(table => table.HasChanges)) return;
        var changes = tables.SelectMany(table => table.Changes).ToList();
        try
        {
            main.Write(changes, main.LastCommit + 1);
        }
        catch (Exception error) when (DataFile.IsDamage(error))
        {
            ReplaceMain(error.Message);
        }
        if (twinFailureTime == null) WriteTwin(() => twin.Write(changes, main.LastCommit));
        foreach (var table in tables) table.ClearChanges();
    }

    /// <summary>Undoes all changes since the last commit.</summary>
    public void Rollback()
    {
        foreach (var table in tables) table.Rollback();
    }

    /// <summary>
    /// Writes a file again if it was deleted, or if the twin couldn't be written, and merges the write-ahead logs into both files. A few
    /// changes would otherwise stay in a log for weeks. Takes a moment.
    /// </summary>
    public void Maintain()
    {
        if (!main.Exists()) ReplaceMain("it was deleted");
        // A main file that is written again gets a new commit number. The twin needs the same one, because the next start ignores a
        // write-ahead log that skips a number.
        var isTwinOutdated = !twin.Exists() || twin.LastCommit != main.LastCommit;
        if (twinFailureTime is { } time ? Host.Current.Time.GetElapsedTime(time) > TwinRetryInterval : isTwinOutdated)
            WriteTwin(() => twin.Replace(Records, main.LastCommit));
        main.Checkpoint();
        twin.Checkpoint();
    }

    public void Dispose()
    {
        main.Dispose();
        // SQLite deletes the write-ahead log once the main file contains everything.
        if (twin.LastCommit == main.LastCommit && !File.Exists(main.Path + "-wal")) twin.MarkFinal();
        twin.Dispose();
    }
}
