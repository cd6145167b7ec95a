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

    /// <summary>Opens a database file and its twin, or creates them. If one is damaged, missing or outdated, the other replaces it.</summary>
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
        main.Open();
        try
        {
            twin.Open();
        }
        catch (IOException error) when (main.Damage == null)
        {
            twin.Damage = error.Message;
        }

        // Even an intact file can be outdated, because SQLite ignores everything behind a damaged place in a write-ahead log. Files of older
        // versions of the game have no number, and the second one was up to a day old, so only use it for records that the main file lacks.
        var isTwinBetter = twin.LastCommit > main.LastCommit
            || main.Damage != null && twin.LastCommit == main.LastCommit && twin.LastCommit > 0;
        var (best, other) = isTwinBetter ? (twin, main) : (main, twin);
        if (!TryRead(best)) TryRead(other);
        if (isTwinBetter) main.Damage ??= "its latest changes were missing";

        if (isNew) main.Replace(Records, 0);
        else if (main.Damage != null)
        {
            var isComplete = twin.Damage == null && twin.LastCommit > 0 && twin.LastCommit >= main.LastCommit;
            ReplaceMain(best.LastCommit, isComplete
                ? $"All records were in {twin.Path}."
                : $"{twin.Path} was damaged, too, or out of date. If players miss anything, restore a backup.");
        }
        WriteTwin(() =>
        {
            var isSame = twin.Damage == null && twin.LastCommit == main.LastCommit && twin.ReadAll().SequenceEqual(main.ReadAll());
            if (!isSame) twin.Replace(main.ReadAll(), main.LastCommit);
        });
    }

    /// <summary>Adds the records of a file that aren't in memory yet, as far as they can be read.</summary>
    /// <returns>Whether the file is intact.</returns>
    bool TryRead(DataFile file)
    {
        foreach (var table in tables)
        {
            // SQLite can't read past a damaged place, so continue from the other end.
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

    void ReplaceMain(int commit, string result)
    {
        var damage = main.Damage;
        main.Replace(Records, commit);
        Host.Current.Log.Error($"{main.Path} was damaged ({damage?.TrimEnd('.')}), so the server has written it again. {result}");
    }

    /// <summary>Writes to the twin. If that fails, the server continues without it until <see cref="Maintain"/> can write it again.</summary>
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
                Host.Current.Log.Error($"The server continues without the second copy of its data, and will try to write it again. {error.Message}");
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
            main.Damage = error.Message;
            ReplaceMain(main.LastCommit + 1, "Nothing is lost.");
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
        if (!main.Exists())
        {
            main.Damage = "it was deleted";
            ReplaceMain(main.LastCommit, "Nothing is lost.");
        }
        if (twinFailureTime is { } time ? Host.Current.Time.GetElapsedTime(time) > TwinRetryInterval : !twin.Exists())
            WriteTwin(() => twin.Replace(Records, main.LastCommit));
        main.Checkpoint();
        twin.Checkpoint();
    }

    public void Dispose()
    {
        main.Dispose();
        twin.Dispose();
    }
}
