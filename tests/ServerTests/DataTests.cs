/*
 * Tests how DataStore and PracticeServer recover when server.db or its twin server-copy.db is
 * damaged, outdated, edited, locked or missing. A typical test calls CreateAccounts to fill both
 * files, spoils one with Damage or SQL, opens the store and lets AssertComplete compare the
 * result. CreateAccounts must come before the first DataStore.Open, because it also sets
 * Host.Current, through which errors reach the list that the tests count. Deleting one file and
 * opening the store again shows what the other holds by itself. Tests with a TestWorld play
 * through a running server and change its records by SQL.
 */
using Base;
using Common;
using KeelNetExt;
using Microsoft.Data.Sqlite;
using Server;

namespace ServerTests;

/// <summary>How the server handles corrupt, outdated and locked data files.</summary>
public sealed class DataTests : IDisposable
{
    /// <summary>
    /// Damage computes its offsets from this page size, so it must be the one that the database
    /// files really have.
    /// </summary>
    const int PageSize = 4096, AccountCount = 30;

    /// <summary>
    /// The length spreads the accounts over many pages, so that one erased page costs a few of them
    /// and not the whole table. The letter matters, too: SQL and Damage turn y into another letter
    /// to make a record differ.
    /// </summary>
    static readonly string latestPassword = new('y', 1000);

    readonly ManualClock clock = new();
    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly List<string> errors = [];
    readonly ServerOptions options;

    /// <summary>
    /// The test framework creates a new object for each test case, so folder, clock and errors
    /// start fresh. Messages below the Error level are ignored, which lets a test demand an exact
    /// number of errors.
    /// </summary>
    public DataTests()
    {
        var log = new Log(null);
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) errors.Add(message); };
        options = new ServerOptions { DataFolder = folder.FullName, Port = 1, Time = clock, Network = new MemoryNetwork(clock), Log = log };
    }

    string MainFile => Path.Combine(folder.FullName, "server.db");
    string TwinFile => Path.Combine(folder.FullName, "server-copy.db");

    /// <summary>
    /// Stores and servers must be closed by now, because Windows refuses to delete open files.
    /// </summary>
    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void A_damaged_database_is_set_aside_and_a_new_one_is_created()
    {
        // The bytes run 0, 7, 14 and so on, modulo 256, so the file lacks the header of an SQLite
        // database.
        byte[] damaged = [.. Enumerable.Range(0, 9000).Select(i => (byte)(i * 7))];
        File.WriteAllBytes(MainFile, damaged);
        // If the new database can't be written, here because a folder has its name, the damaged one stays for the next start.
        var obstacle = folder.CreateSubdirectory("server.db.new");
        Assert.ThrowsAny<Exception>(() => new PracticeServer(options));
        Assert.Equal(damaged, File.ReadAllBytes(MainFile));
        obstacle.Delete();
        using (new PracticeServer(options)) { }
        // Single also proves that the failed start before this one set nothing aside.
        Assert.Equal(damaged, File.ReadAllBytes(folder.GetFiles("server.db.broken-*").Single().FullName));
        Assert.Contains("server.db", Assert.Single(errors));
        // The next start finds a sound database, so the number of errors stays at one.
        using (new PracticeServer(options)) { }
        Assert.Single(errors);
    }

    /// <summary>
    /// Cases marked true leave the latest passwords in the write-ahead logs; the three that damage
    /// a log need this, as there would be no log file otherwise.
    /// </summary>
    [Theory]
    [InlineData("erase header")]
    [InlineData("erase root")]
    [InlineData("replace root with leaf")]
    [InlineData("erase leaf")]
    [InlineData("erase text")]
    [InlineData("erase leaf and undo changes")]
    [InlineData("cut off end")]
    [InlineData("empty")]
    [InlineData("delete")]
    [InlineData("delete", true)]
    [InlineData("erase part of log", true)]
    [InlineData("cut off log", true)]
    [InlineData("delete log", true)]
    public void Damage_to_one_of_the_two_files_loses_nothing(string damage, bool isServerKilled = false)
    {
        foreach (var damagedFile in (string[])[MainFile, TwinFile])
        {
            // Starts each round with two sound files and no errors, whatever the round before has
            // left.
            CreateAccounts(isServerKilled);
            Damage(damagedFile, damage);
            if (damagedFile == MainFile)
            {
                // The first start fails, as on a full disk.
                var obstacle = folder.CreateSubdirectory("server.db.new");
                Assert.ThrowsAny<Exception>(() => DataStore.Open(MainFile));
                obstacle.Delete();
            }
            // The second start shows that the first has repaired the files and not just the data
            // in memory.
            for (var start = 0; start < 2; start++)
            {
                using var store = DataStore.Open(MainFile);
                AssertComplete(store);
                // A damaged main file costs one error over the failed start and both later ones
                // together. Damage to the twin costs none, since the main file still has
                // everything.
                Assert.Equal(damagedFile == MainFile ? 1 : 0, errors.Count);
                Assert.DoesNotContain(errors, error => error.Contains("restore a backup"));
            }
        }
    }

    [Fact]
    public void If_both_files_are_damaged_only_records_that_neither_contains_are_lost()
    {
        // The two files lose different pages, so each still holds what the other lacks and the
        // result is complete. The error asks for a backup all the same, because neither file was
        // whole.
        CreateAccounts();
        Damage(MainFile, "erase leaf");
        Damage(TwinFile, "erase next leaf");
        using (var store = DataStore.Open(MainFile)) AssertComplete(store);
        Assert.Contains("restore a backup", Assert.Single(errors));
        CreateAccounts();
        // Now the same page is gone from both files and its accounts can't be recovered. One page
        // holds between 1 and 4 of them, so 26 to 29 of the 30 remain.
        foreach (var file in (string[])[MainFile, TwinFile]) Damage(file, "erase leaf");
        for (var start = 0; start < 2; start++)
        {
            using var store = DataStore.Open(MainFile);
            Assert.InRange(store.Accounts.All.Count, AccountCount - 4, AccountCount - 1);
            Assert.Single(errors);
        }
    }

    /// <summary>
    /// The second parameter is the highest number of accounts that may come back with the password
    /// from the outdated copy: none if the main file is sound, those of one page if a leaf is
    /// erased, and all 30 if the file is gone.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("erase leaf", 4)]
    [InlineData("delete", AccountCount)]
    public void The_daily_copy_of_an_older_version_only_replaces_what_the_database_has_lost(string damage, int maxOutdated)
    {
        CreateAccounts();
        // A user_version of 0 stands for a database whose writer doesn't count commits. It is set
        // before the copy is made, so that neither file can be recognized as the newer one by its
        // count.
        TestWorld.ChangeAccounts(folder.FullName, "PRAGMA user_version = 0");
        File.Copy(MainFile, TwinFile, overwrite: true);
        TestWorld.ChangeAccounts(folder.FullName, $"UPDATE accounts SET record = replace(record, '{latestPassword}', 'newer')");
        if (damage != "") Damage(MainFile, damage);
        using (var store = DataStore.Open(MainFile)) Check(store);
        // The old copy has been replaced, too.
        File.Delete(MainFile);
        using (var store = DataStore.Open(MainFile)) Check(store);

        void Check(DataStore store)
        {
            Assert.Equal(AccountCount, store.Accounts.All.Count);
            // The lower bound is 0 for the undamaged case and 1 for the others, so a case also
            // fails if its damage didn't cost the main file a record.
            Assert.InRange(store.Accounts.All.Count(account => account.Password == latestPassword), Math.Min(maxOutdated, 1), maxOutdated);
        }
    }

    /// <param name="isReplaced">Whether an older version of the game has written the database again, without counting commits.</param>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_database_that_somebody_has_edited_counts_and_the_other_version_is_kept(bool isReplaced)
    {
        CreateAccounts();
        if (isReplaced) TestWorld.ChangeAccounts(folder.FullName, "PRAGMA user_version = 0");
        TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = replace(record, 'y', 'z') WHERE id = 3");
        // The twin still has the y here, so a z shows that the edited main file won.
        using (var store = DataStore.Open(MainFile)) Assert.Equal('z', store.Accounts.Find(3)!.Password[0]);
        // The version set aside takes the place of the main file, and the twin has to go as well,
        // so that the store can read nothing but the version from before the edit.
        File.Move(folder.GetFiles("server-copy.db.broken-*").Single().FullName, MainFile, overwrite: true);
        File.Delete(TwinFile);
        using (var store = DataStore.Open(MainFile)) AssertComplete(store);
        // An edit by hand isn't damage and must not be reported as such.
        Assert.Empty(errors);
    }

    [Fact]
    public void A_restored_backup_counts_and_the_newer_data_is_kept()
    {
        CreateAccounts();
        var backup = Path.Combine(folder.FullName, "backup");
        File.Copy(MainFile, backup);
        using (var store = DataStore.Open(MainFile))
        {
            // Edit hands out the account to be changed, and Commit then writes it. Once the store
            // is closed, both files hold the newer password while the backup still has the old
            // one.
            store.Accounts.Edit(1).Password = "newer";
            store.Commit();
        }
        File.Copy(backup, MainFile, overwrite: true);
        // On the second start the newer data must not return from the twin. Single below would
        // also fail if that start had set aside another file.
        for (var start = 0; start < 2; start++)
            using (var store = DataStore.Open(MainFile)) AssertComplete(store);
        // The newer data can be restored in the same way.
        File.Move(folder.GetFiles("server-copy.db.broken-*").Single().FullName, MainFile, overwrite: true);
        using (var store = DataStore.Open(MainFile)) Assert.Equal("newer", store.Accounts.Find(1)!.Password);
        Assert.Empty(errors);
    }

    [Fact]
    public void A_backup_restored_after_the_server_was_killed_is_not_mixed_with_its_latest_changes()
    {
        CreateAccounts();
        var killed = folder.CreateSubdirectory("killed");
        // Each name serves as the folder of a backup and as the password of all accounts in it, so
        // the passwords tell which data a store has loaded.
        string[] backups = ["older", "made while the server ran", "newer, from another machine"];
        foreach (var backup in backups)
        {
            using (var store = DataStore.Open(MainFile))
            {
                Change(store, backup);
                store.Maintain();
                if (backup == backups[1])
                {
                    // The logs are left out of this backup, so Maintain must have brought the
                    // changes into the database files before.
                    Copy("*.db", folder.CreateSubdirectory(backup));
                    Change(store, "later");
                    store.Maintain();
                    Change(store, "latest");
                    // "latest" was committed after the last Maintain, so these logs hold changes
                    // that belong to a later state than the backup just made. They are what a
                    // killed server would leave behind.
                    Copy("*-wal", killed);
                }
            }
            if (backup != backups[1]) Copy("*.db", folder.CreateSubdirectory(backup));
        }
        foreach (var backup in backups)
        {
            var restored = Path.Combine(folder.FullName, backup);
            // Puts the logs beside the restored files, as if somebody had replaced the databases
            // but overlooked the logs. If SQLite applied them, the accounts would show a password
            // other than the backup's name.
            foreach (var log in killed.GetFiles()) log.CopyTo(Path.Combine(restored, log.Name));
            using var store = DataStore.Open(Path.Combine(restored, "server.db"));
            Assert.All(store.Accounts.All, account => Assert.Equal(backup, account.Password));
        }
        Assert.Empty(errors);

        void Copy(string files, DirectoryInfo target)
        {
            foreach (var file in folder.GetFiles(files)) file.CopyTo(Path.Combine(target.FullName, file.Name));
        }

        static void Change(DataStore store, string password)
        {
            for (var id = 1; id <= AccountCount; id++) store.Accounts.Edit(id).Password = password;
            store.Commit();
        }
    }

    [Fact]
    public void Changes_of_a_killed_server_are_kept_even_if_another_program_was_reading_the_file_when_it_started()
    {
        CreateAccounts();
        var killed = folder.CreateSubdirectory("killed");
        using (var reader = new SqliteConnection($"Data Source={MainFile};Pooling=False"))
        {
            reader.Open();
            using var command = reader.CreateCommand();
            command.CommandText = "SELECT id FROM accounts";
            using var rows = command.ExecuteReader();
            // Stopping after the first row keeps the read transaction open, so the store has to
            // start while another connection holds on to an older state of the file.
            Assert.True(rows.Read());
            using var store = DataStore.Open(MainFile);
            store.Accounts.Edit(1).Password = "newer";
            store.Commit();
            // Copying the files of an open store imitates a kill. The twin is left out, so the
            // main file and its log must hold the change by themselves, and the copy fails if
            // there is no log.
            foreach (var end in (string[])["", "-wal"]) File.Copy(MainFile + end, Path.Combine(killed.FullName, "server.db" + end));
        }
        using (var store = DataStore.Open(Path.Combine(killed.FullName, "server.db")))
            Assert.Equal("newer", store.Accounts.Find(1)!.Password);
    }

    [Fact]
    public void A_database_that_is_damaged_or_deleted_while_the_server_runs_is_written_again()
    {
        List<string> accidents = ["erase leaf"];
        // Windows doesn't allow anybody to delete an open file.
        if (!OperatingSystem.IsWindows()) accidents.Add("delete");
        foreach (var accident in accidents)
        {
            CreateAccounts();
            var copy = folder.CreateSubdirectory(accident).FullName;
            using (var store = DataStore.Open(MainFile))
            {
                // SQLite keeps the file in memory until somebody else changes it.
                TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = replace(record, 'y', 'z') WHERE id = 1");
                Damage(MainFile, accident);
                // Editing all accounts also overwrites the z from above. The passwords change once
                // before Maintain, which has to cope with the damage, and once after it, so that
                // the last change is still in the logs when they are copied.
                for (var id = 1; id <= AccountCount; id++) store.Accounts.Edit(id).Password = "older";
                store.Commit();
                store.Maintain();
                for (var id = 1; id <= AccountCount; id++) store.Accounts.Edit(id).Password = latestPassword;
                store.Commit();
                foreach (var end in (string[])["", "-wal"]) File.Copy(TwinFile + end, Path.Combine(copy, Path.GetFileName(TwinFile) + end));
            }
            Assert.True(errors.Count == 1, accident);
            // Without the twin, the main file must prove that it was written again completely.
            File.Delete(TwinFile);
            using (var store = DataStore.Open(MainFile)) AssertComplete(store);
            // This count has to be taken before the copied twin is opened, since a missing main
            // file is reported as an error.
            Assert.Single(errors);
            // If the server is killed after that, the second file contains the latest changes, too.
            using (var store = DataStore.Open(Path.Combine(copy, "server.db"))) AssertComplete(store);
        }
    }

    [Fact]
    public void While_the_second_file_cannot_be_written_the_server_continues_with_the_first()
    {
        CreateAccounts();
        // The server must also survive a problem that appears later.
        foreach (var isOpen in (bool[])[false, true])
        {
            errors.Clear();
            var obstacle = new DirectoryInfo(TwinFile + ".new");
            if (!isOpen) Block();
            using (var store = DataStore.Open(MainFile))
            {
                if (isOpen) Block();
                // Three failed attempts must lead to a single error, so the log isn't flooded
                // while the problem lasts.
                for (var change = 0; change < 3; change++)
                {
                    store.Accounts.Edit(1).Password = $"{change}";
                    store.Commit();
                    clock.Advance(100);
                    store.Maintain();
                }
                Assert.Contains(TwinFile, Assert.Single(errors));
                // With the obstacle gone, the next Maintain must write the whole twin again, not
                // just the account that changes here.
                obstacle.Delete();
                store.Accounts.Edit(1).Password = latestPassword;
                store.Commit();
                clock.Advance(100);
                store.Maintain();
            }
            // Now the twin is the one source left. This reports an error, too, which is why the
            // list is cleared at the start of each round.
            File.Delete(MainFile);
            using (var store = DataStore.Open(MainFile)) AssertComplete(store);

            void Block()
            {
                // Two measures are needed: without its table the twin can't take changes, and the
                // folder with the name of the new file prevents a replacement.
                obstacle.Create();
                using var twin = new SqliteConnection($"Data Source={TwinFile};Pooling=False");
                twin.Open();
                using var command = twin.CreateCommand();
                command.CommandText = "DROP TABLE accounts";
                command.ExecuteNonQuery();
            }
        }
    }

    /// <summary>
    /// Runs on explicit request, because it opens the store once for every 512 bytes of the
    /// database.
    /// </summary>
    [Fact(Explicit = true)]
    public void No_damaged_sector_loses_a_player()
    {
        const int sectorSize = 512;
        // The fixed seed repeats the same damage in every run, so a failure can be reproduced.
        var random = new Random(1);
        CreateAccounts();
        var database = File.ReadAllBytes(MainFile);
        for (var position = 0; position < database.Length; position += sectorSize)
        {
            var damaged = database.ToArray();
            // The file consists of whole pages of 4096 bytes, or 8 sectors, so the last span still
            // fits. Each round starts from the sound bytes and therefore has one bad sector.
            damaged.AsSpan(position, sectorSize).Fill(random.Next(2) == 0 ? byte.MinValue : byte.MaxValue);
            File.WriteAllBytes(MainFile, damaged);
            // Each damaged file is renamed after the current time.
            clock.Advance(1);
            using var store = DataStore.Open(MainFile);
            AssertComplete(store);
        }
    }

    /// <summary>Creates both files with accounts whose password has changed.</summary>
    /// <param name="isServerKilled">Whether the latest changes are still in the write-ahead logs.</param>
    void CreateAccounts(bool isServerKilled = false)
    {
        foreach (var file in folder.GetFiles()) file.Delete();
        errors.Clear();
        // DataStore.Open takes just a path, so the log that fills the list of errors and the
        // manual clock must be provided here.
        Host.Current = new Host { Log = options.Log, Time = clock };
        // The store works in a folder of its own, so that its files can be copied at a chosen
        // moment and closing it can't alter the copies.
        var original = folder.CreateSubdirectory("original");
        using (var store = DataStore.Open(Path.Combine(original.FullName, "server.db")))
        {
            for (var id = 1; id <= AccountCount; id++)
                store.Accounts.Add(id, new Account { Player = new Player { Id = id }, Password = "old" });
            // The old passwords go into the database files first. If a log is damaged later, its
            // file falls back to "old", which AssertComplete notices unless the other file helps
            // out.
            store.Commit();
            store.Maintain();
            for (var id = 1; id <= AccountCount; id++)
            {
                store.Accounts.Edit(id).Password = latestPassword;
                // One commit per account fills the log with 30 separate transactions. A log cut in
                // half then still yields the earlier ones, which leaves a mixture of new and old
                // passwords.
                store.Commit();
            }
            // Must happen before the store is closed, because SQLite normally merges a log into
            // its database and deletes it when the last connection closes.
            if (isServerKilled) Copy();
        }
        if (!isServerKilled) Copy();
        original.Delete(recursive: true);

        void Copy()
        {
            // SQLite's shared-memory files aren't needed, as it rebuilds them from the logs.
            foreach (var file in original.GetFiles("*.db").Concat(original.GetFiles("*-wal")))
                file.CopyTo(Path.Combine(folder.FullName, file.Name));
        }
    }

    /// <summary>
    /// Comparing the sorted ids finds missing, duplicate and surplus accounts; comparing the
    /// passwords finds those restored from an outdated state.
    /// </summary>
    static void AssertComplete(DataStore store)
    {
        Assert.Equal(Enumerable.Range(1, AccountCount), store.Accounts.All.Select(account => account.Player.Id).Order());
        Assert.All(store.Accounts.All, account => Assert.Equal(latestPassword, account.Password));
    }

    static void Damage(string file, string damage)
    {
        // Comes before the check for "delete", so that "delete log" removes the log and not the
        // database.
        if (damage.EndsWith("log")) file += "-wal";
        if (damage.StartsWith("delete"))
        {
            File.Delete(file);
            return;
        }
        // The sharing mode lets this work while a store has the file open.
        using var stream = new FileStream(file, FileMode.Open, FileAccess.ReadWrite, FileShare.ReadWrite);
        // Pages are counted from the start of the file: the root is the second page, at 4096, and
        // the leaf is the tenth, at 36864. The cases that touch the next leaf need at least eleven
        // pages.
        const int root = PageSize, leaf = 9 * PageSize, sectorSize = 512;
        switch (damage)
        {
            case "erase header": Write(0, new byte[PageSize]); break;
            case "erase root": Write(root, new byte[PageSize]); break;
            // The page is intact by itself but in the wrong place, so reading it works while most
            // accounts can no longer be reached.
            case "replace root with leaf":
                var page = new byte[PageSize];
                stream.Position = leaf;
                stream.ReadExactly(page);
                Write(root, page);
                break;
            case "erase leaf": Write(leaf, new byte[PageSize]); break;
            // After the write the stream stands at the following page, which is read and written
            // back with x for each byte that is a y. Lengths stay the same, so that page still
            // looks sound although its text differs from the twin's, and it must not be taken for
            // an edit by hand.
            case "erase leaf and undo changes":
                Write(leaf, new byte[PageSize]);
                var nextPage = new byte[PageSize];
                stream.ReadExactly(nextPage);
                Write(leaf + PageSize, [.. nextPage.Select(value => value == 'y' ? (byte)'x' : value)]);
                break;
            case "erase next leaf": Write(leaf + PageSize, new byte[PageSize]); break;
            // Hits the middle of the page, from 38912 on. The page header and the cell pointers at
            // its start survive, so the damage lies in the content of the records.
            case "erase text": Write(leaf + PageSize / 2, new byte[sectorSize]); break;
            case "erase part of log": Write(stream.Length / 2, new byte[sectorSize]); break;
            // The file becomes one page shorter than its own header says.
            case "cut off end": stream.SetLength(stream.Length - PageSize); break;
            case "cut off log": stream.SetLength(stream.Length / 2); break;
            case "empty": stream.SetLength(0); break;
            // A misspelled name must fail, or the test would pass on undamaged files.
            default: throw new ArgumentException(damage);
        }

        void Write(long position, byte[] bytes)
        {
            stream.Position = position;
            stream.Write(bytes);
        }
    }

    [Fact]
    public void Between_matches_the_database_file_alone_holds_everything()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        // While another reader is open, the write-ahead log can't be merged into the database file.
        using (var reader = new SqliteConnection($"Data Source={Path.Combine(world.DataFolder, "server.db")};Pooling=False"))
        {
            reader.Open();
            using var command = reader.CreateCommand();
            command.CommandText = "SELECT id FROM accounts";
            using var rows = command.ExecuteReader();
            Assert.True(rows.Read());
            Assert.Equal(0, anna.Rename("Anna"));
            world.Run(2);
        }
        // The server has to merge the log now that the reader is gone, without a new change to
        // prompt it.
        world.Run(2);
        var copy = Path.Combine(folder.FullName, "server.db");
        // Copies the database without its log, so a name that is still in the log would be
        // missing.
        File.Copy(Path.Combine(world.DataFolder, "server.db"), copy);
        using var store = DataStore.Open(copy);
        Assert.Equal("Anna", store.Accounts.Find(anna.Id)?.Player.Name);
    }

    [Fact]
    public void An_idle_server_leaves_its_files_alone()
    {
        CreateAccounts();
        using var store = DataStore.Open(MainFile);
        // An account that was handed out but not changed must not keep the server writing.
        store.Accounts.Edit(1);
        store.Commit();
        store.Maintain();
        // With such an old timestamp, even a write right after this line shows up below.
        foreach (var file in folder.GetFiles()) file.LastWriteTimeUtc = DateTime.UnixEpoch;
        store.Maintain();
        Assert.All(folder.GetFiles(), file => Assert.Equal(DateTime.UnixEpoch, file.LastWriteTimeUtc));
    }

    [Fact]
    public void The_server_survives_a_database_that_can_neither_be_written_nor_read()
    {
        using var world = new TestWorld { ExpectedError = "no such table" };
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(0, anna.Rename("Anna"));
        // Without its table, the database rejects both reading and writing, so the next request
        // has to fail.
        world.ChangeAccounts("ALTER TABLE accounts RENAME TO unavailable");
        Assert.Equal(ErrCode.UNHANDLED_EXCEPTION, anna.Rename("Bertha"));
        world.ChangeAccounts("ALTER TABLE unavailable RENAME TO accounts");
        // The failed change must leave no trace: the player still has the last name that was
        // saved, and the next rename works again.
        Assert.Equal("Anna", anna.LogIn().Player!.Name);
        Assert.Equal(0, anna.Rename("Clara"));
        Assert.Empty(world.FindUnsavedRecords());
    }

    [Fact]
    public void A_player_whose_toy_or_skin_no_longer_exists_gets_another_toy()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        var starterToy = ben.Player!.CharacterClassId;
        // The value is inserted as SQL, so 999 becomes a number. The skin below needs json(), as
        // its object would otherwise be stored as a string.
        SetField(anna, "CharacterClassId", "999");
        SetField(ben, "SelectedCharacterSkinId", $"json('{{\"{starterToy}\": 9999}}')");
        world.KillServer();
        foreach (var player in (TestPlayer[])[anna, ben]) Assert.Equal(starterToy, MatchClient.Start(player.LogIn()).Me!.Info.ClassId);

        void SetField(TestPlayer player, string field, string value) =>
            world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Player.{field}', {value}) WHERE id = {player.Id}");
    }

    [Fact]
    public void Robots_follow_the_players_who_follow_them_in_older_data()
    {
        using var world = new TestWorld();
        var anna = world.NewPlayer("anna").LogIn();
        // Gives anna two robots to follow, but leaves the other direction open; the server has to
        // add it when it starts.
        SetFollows(anna.Id, 1, 2);
        // All players of a server meet the same robots, so a robot can follow more players than people can.
        SetFollows(1, [.. Enumerable.Range(1000, 300)]);
        // The second start must not count them again.
        for (var start = 0; start < 2; start++) world.KillServer();
        anna.LogIn();
        var friends = anna.Get<PlayerGetFriendsResponse>(ReqType.PLAYER_GET_FRIENDS,
            new PlayerGetFriendsRequest { PlayerID = anna.Id, PageCount = 10, FriendState = FriendState.Both });
        Assert.Equal([1, 2], friends.FriendsList.Select(friend => friend!.PlayerId).Order());
        // Both robots now follow anna, so she has two fans and both are mutual. Counting again on
        // the second start would give four.
        Assert.Equal((2, 2), (anna.Player!.FansCount, anna.Player.BothFollowCount));
        // Their card shows as many as it can count.
        var cards = anna.Get<PlayerInfoGetResponse>(ReqType.PLAYER_INFO_GET, new PlayerInfoGetRequest { IdList = [1] }).InfoList;
        Assert.Equal(byte.MaxValue, cards[1]!.FollowersCount);

        void SetFollows(int follower, params int[] followed)
        {
            // For the robots 1 and 2 this yields "1": 5, "2": 5, the inside of a JSON object with
            // ids as keys.
            var times = string.Join(", ", followed.Select(id => $"\"{id}\": 5"));
            world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Follows', json('{{{times}}}'), "
                + $"'$.Player.FollowersCount', {followed.Length}) WHERE id = {follower}");
        }
    }

    [Fact]
    public void Players_of_an_earlier_version_have_the_level_that_their_experience_now_gives()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna");
        var level = anna.LogIn().Player!.Level;
        // The experience stays as it was, so the server must work out the former level from it
        // after the restart.
        world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Player.Level', 1) WHERE id = {anna.Id}");
        world.KillServer();
        Assert.Equal(level, anna.LogIn().Player!.Level);
    }

    [Fact]
    public void The_server_names_an_unreadable_account_and_keeps_the_database()
    {
        using (new PracticeServer(options)) { }
        // The record is valid JSON with a number where an object belongs, so the file itself is
        // sound and must not be handled as damaged.
        TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = '{\"Player\":5}' WHERE id = 3");
        var error = Assert.Throws<IOException>(() => new PracticeServer(options));
        Assert.Contains($"Record 3 of accounts in {Path.Combine(folder.FullName, "server.db")}", error.Message);
        // A database that was set aside or half written would match this pattern as a second file.
        Assert.Single(folder.GetFiles("server.db*"));
    }

    [Fact]
    public void A_mistake_in_a_robots_name_only_costs_that_name()
    {
        var table = Path.Combine(folder.CreateSubdirectory(Const.CONFIG_PATH).FullName, "text_name.csv");
        File.WriteAllText(table, """
            string,string
            key,en_US
            robot_name_Momo,"Mo, mo
            robot_name_Bitey,Nibbles
            """);
        // The host is shared with other code, so the caller's is put back before the checks, which
        // may throw.
        var caller = Host.Current;
        Host.Current = new Host { Log = options.Log, Content = new ContentFiles(folder.FullName) };
        var names = RobotAccounts.ReadNames();
        Host.Current = caller;
        Assert.Equal(["Nibbles"], names["Bitey"]);
        Assert.Contains("text_name.csv, line 3", Assert.Single(errors));
    }

    [Fact]
    public void Two_servers_never_share_a_data_folder()
    {
        using var first = new PracticeServer(options);
        // The other port makes sure that the clash is about the folder.
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
        // Deleting the lock file doesn't help, because the running server writes it again.
        File.Delete(Path.Combine(folder.FullName, "server.lock"));
        // One second's worth of steps must be enough for the running server to restore its lock
        // file.
        for (var step = 0; step < PracticeServer.StepsPerSecond; step++) first.Step();
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
    }
}
