/*
 * Damages, locks or ages the files in a data folder and checks what the next start makes of them.
 * Many tests fill a DataStore, commit and close it, change server.db, its "-wal" log or
 * server-copy.db, and then open it again and count what is left. Logged errors are collected in
 * errors, so the tests also see that damage is reported, and not twice. Tests that open a
 * DataStore themselves set Host.Current first, since Open takes just the path, and those with a
 * whole server change its records by SQL between requests or restarts.
 */
using Base;
using Common;
using KeelNetExt;
using Microsoft.Data.Sqlite;
using Server;

namespace NetTests;

/// <summary>How the server handles corrupt, outdated and locked data files.</summary>
public sealed class DataTests : IDisposable
{
    /// <summary>
    /// Has to equal the page size of the database, or the page numbers below would point to the
    /// wrong places.
    /// </summary>
    const int PageSize = 4096;

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("tumblix");
    readonly List<string> errors = [];
    readonly ServerOptions options;

    public DataTests()
    {
        var clock = new ManualClock();
        var log = new Log(null);
        // Messages of other levels are ignored, so an empty list means that nothing was reported
        // as an error.
        log.MessageLogged += (level, message) => { if (level == LogLevel.Error) errors.Add(message); };
        options = new ServerOptions { DataFolder = folder.FullName, Port = 1, Time = clock, Network = new MemoryNetwork(clock), Log = log };
    }

    public void Dispose() => folder.Delete(recursive: true);

    [Fact]
    public void A_damaged_database_is_set_aside_and_a_new_one_is_created()
    {
        // The bytes run 0, 7, 14 and so on, which is no database header, and can be recognized
        // after the file was renamed.
        byte[] damaged = [.. Enumerable.Range(0, 9000).Select(i => (byte)(i * 7))];
        var file = Path.Combine(folder.FullName, "server.db");
        File.WriteAllBytes(file, damaged);
        // If the new database can't be written, here because a folder has its name, the damaged one stays for the next start.
        var obstacle = folder.CreateSubdirectory("server.db.recovered.new");
        Assert.ThrowsAny<Exception>(() => new PracticeServer(options));
        Assert.Equal(damaged, File.ReadAllBytes(file));
        obstacle.Delete();
        // With the obstacle gone, the same start succeeds: the damaged file gets a new name with
        // its bytes unchanged, and one error names it.
        using (new PracticeServer(options)) { }
        Assert.Equal(damaged, File.ReadAllBytes(folder.GetFiles("server.db.broken-*").Single().FullName));
        Assert.Contains("server.db", Assert.Single(errors));
        // The new database opens without another error, so the damage isn't found again.
        using (new PracticeServer(options)) { }
        Assert.Single(errors);
    }

    /// <summary>
    /// The last value is the highest number of accounts that may be lost. At 1000 characters, up to
    /// four records fit on a page of 4096 bytes. Header and root hold no accounts themselves, so
    /// damage there must cost nothing.
    /// </summary>
    [Theory]
    [InlineData(1000, "erase leaf", 4)]
    [InlineData(4000, "erase leaf", 2)] // Each record takes two pages, and only the text on the second one is damaged.
    [InlineData(1000, "erase header", 0)]
    [InlineData(1000, "erase root", 0)]
    [InlineData(1000, "replace root with leaf", 0)]
    [InlineData(1000, "cut off end", 4)]
    public void Damage_to_the_database_loses_only_the_records_in_the_damaged_place(int recordLength, string damage, int maxLost)
    {
        // Pages are counted from 0 here, so the header is on page 0. Page 9 lies among the
        // accounts.
        const int count = 30, header = 0, root = 1, leaf = 9;
        Host.Current = new Host { Log = options.Log };
        var file = Path.Combine(folder.FullName, "server.db");
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, count, recordLength);
            // A record in another table, which has to survive whatever happens to the accounts.
            store.Channels.Add((int)ChatChannelManager.WorldChannel, new ChatLog());
            store.Commit();
        }
        var pages = File.ReadAllBytes(file).Chunk(PageSize).ToList();
        if (damage == "cut off end") pages.RemoveAt(pages.Count - 1);
        else if (damage == "replace root with leaf") pages[root] = pages[leaf];
        else pages[damage == "erase header" ? header : damage == "erase root" ? root : leaf] = new byte[PageSize];
        File.WriteAllBytes(file, [.. pages.SelectMany(page => page)]);
        using (var store = DataStore.Open(file))
        {
            var lost = Enumerable.Range(1, count).Where(id => store.Accounts.Find(id) == null).ToList();
            // Where a loss is allowed, at least one is demanded, which proves that the damage hit
            // records: a maxLost of 4 gives the range 1 to 4, and 0 gives 0 to 0.
            Assert.InRange(lost.Count, Math.Min(maxLost, 1), maxLost);
            var error = Assert.Single(errors);
            // The error names the lost ids where they leave a gap, as with 14 to 17 of 30.
            // Accounts missing at the very end leave none, so nothing is demanded then.
            if (lost.Count > 0 && lost[^1] < count) Assert.Contains($"lost: accounts {lost[0]}", error);
            Assert.NotNull(store.Channels.Find((int)ChatChannelManager.WorldChannel));
        }
        // The recovered file is opened once more. It must need no second recovery and add no
        // second error.
        using (var store = DataStore.Open(file)) Assert.True(store.Accounts.All.Count >= count - maxLost);
        Assert.Single(errors);
    }

    /// <summary>
    /// Gives the ids 1 to count without gaps. The length of the password decides how many records
    /// share a page. The caller has to commit.
    /// </summary>
    static void AddAccounts(DataStore store, int count, int recordLength)
    {
        for (var id = 1; id <= count; id++) store.Accounts.Add(id, new Account { Password = new string('x', recordLength) });
    }

    /// <summary>Overwrites a page in the middle of thirty accounts.</summary>
    static void ErasePage(string file, int page = 9)
    {
        // The store may still have the file open, so this handle has to allow others to read and
        // write. Page 9 starts at byte 36864.
        using var database = new FileStream(file, FileMode.Open, FileAccess.Write, FileShare.ReadWrite);
        database.Position = page * PageSize;
        database.Write(new byte[PageSize]);
    }

    [Fact]
    public void A_damaged_write_ahead_log_loses_only_the_changes_in_the_damaged_place()
    {
        const int count = 30;
        Host.Current = new Host { Log = options.Log };
        var (file, killed) = (Path.Combine(folder.FullName, "server.db"), Path.Combine(folder.FullName, "killed.db"));
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, count, 1000);
            store.Commit();
            // Moves the first state into the database file, so that the changes that follow are in
            // the log alone.
            store.Checkpoint();
            for (var id = 1; id <= count; id++)
            {
                store.Accounts.Edit(id).Password = new string('y', 2000);
                // A commit for each account puts thirty separate transactions into the log.
                store.Commit();
            }
            // The files are copied while the store is open, because closing it would merge the log
            // and remove it. The copy looks like what a killed server leaves.
            foreach (var suffix in (string[])["", "-wal"]) File.Copy(file + suffix, killed + suffix);
        }
        var log = File.ReadAllBytes(killed + "-wal");
        // Clears 512 bytes in the middle, with intact changes before and after them.
        log.AsSpan(log.Length / 2, 512).Clear();
        File.WriteAllBytes(killed + "-wal", log);
        using (var store = DataStore.Open(killed))
        {
            Assert.Equal(count, store.Accounts.All.Count);
            // SQLite itself stops reading a log at the first damaged place, which would lose about
            // half of the changes. Here at least 26 of the 30 accounts must have their new
            // password.
            Assert.InRange(store.Accounts.All.Count(account => account.Password[0] == 'y'), count - 4, count);
        }
        Assert.Single(errors);
    }

    [Fact]
    public void An_old_copy_is_not_mixed_with_the_log_of_a_killed_server()
    {
        Host.Current = new Host { Log = options.Log };
        var (file, log) = (Path.Combine(folder.FullName, "server.db"), Path.Combine(folder.FullName, "old-wal"));
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, 30, 10);
            store.Commit();
            store.Checkpoint();
            store.Accounts.Edit(6).Password = "new";
            store.Commit();
            // Saves the log while it still exists. It belongs to the database with thirty short
            // accounts, which is deleted next.
            File.Copy(file + "-wal", log);
        }
        File.Delete(file);
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, 10, 1000);
            store.Commit();
        }
        // Now a log lies beside a database that it wasn't written for. If its pages were merged,
        // they would overwrite some of the ten long records.
        File.Copy(log, file + "-wal");
        using (var store = DataStore.Open(file)) Assert.Equal(10, store.Accounts.All.Count(account => account.Password.Length == 1000));
        Assert.Single(errors);
    }

    [Fact]
    public void A_recovery_that_was_interrupted_is_completed_by_the_next_start()
    {
        Host.Current = new Host { Log = options.Log };
        var file = Path.Combine(folder.FullName, "server.db");
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, 30, 1000);
            store.Commit();
        }
        // The server was killed before the recovered file replaced the damaged one and its log.
        File.Move(file, file + ".recovered");
        // Plain texts stand for the damaged files, so that both can be recognized under their new
        // names.
        File.WriteAllText(file, "damaged file");
        File.WriteAllText(file + "-wal", "its log");
        using (var store = DataStore.Open(file)) Assert.Equal(30, store.Accounts.All.Count);
        var oldFiles = folder.GetFiles("server.db.broken-*").Select(old => File.ReadAllText(old.FullName));
        // The folder may list the files in any order, so their contents are sorted before the
        // comparison.
        Assert.Equal(["damaged file", "its log"], oldFiles.Order());
        // The recovery is just brought to its end, which is no new damage to report.
        Assert.Empty(errors);
    }

    [Fact]
    public void A_database_that_is_damaged_or_deleted_while_the_server_runs_is_written_again()
    {
        const int count = 30;
        var clock = new ManualClock();
        Host.Current = new Host { Log = options.Log, Time = clock };
        var file = Path.Combine(folder.FullName, "server.db");
        // Each accident happens in a round of its own, while the store has the file open: an
        // erased page of accounts, an erased header, and the loss of the whole file.
        List<Action> accidents = [() => ErasePage(file), () => ErasePage(file, page: 0)];
        // Windows doesn't allow anybody to delete an open file.
        if (!OperatingSystem.IsWindows()) accidents.Add(() => File.Delete(file));
        foreach (var (index, cause) in accidents.Index())
        {
            // Files that are set aside are named after the time, so each round needs its own.
            clock.Advance(1);
            using (var store = DataStore.Open(file))
            {
                // From the second round on, the ids are already in the file. Adding them again
                // replaces the records, and the count stays thirty.
                AddAccounts(store, count, 1000);
                store.Commit();
                // Without this, the log would still hold the pages, and the damage to the file
                // might not matter.
                store.Checkpoint();
                cause();
                // The next change after the accident. Its commit has to notice the damage and
                // bring back all the accounts, not just this one.
                store.Accounts.Edit(1).Password = $"{index}";
                store.Commit();
            }
            Assert.Equal(index + 1, errors.Count);
            using (var store = DataStore.Open(file))
                Assert.Equal((count, $"{index}"), (store.Accounts.All.Count, store.Accounts.Find(1)!.Password));
            // One error for each accident, and none from opening the file again.
            Assert.Equal(index + 1, errors.Count);
        }
    }

    [Fact]
    public void The_daily_copy_replaces_what_is_damaged_or_missing()
    {
        const int count = 30;
        var clock = new ManualClock();
        Host.Current = new Host { Log = options.Log, Time = clock };
        var file = Path.Combine(folder.FullName, "server.db");
        var oldLog = Path.Combine(folder.FullName, "old-wal");
        using (var store = DataStore.Open(file))
        {
            AddAccounts(store, count, 1000);
            // Will be in the copy but removed from the database later, to tell apart what the copy
            // may bring back.
            store.Teams.Add(1, new Team());
            store.Commit();
            // The first copy is made after an hour. During matches, it can wait for another one.
            clock.Advance(TimeSpan.FromHours(1).TotalSeconds);
            // After one hour a copy is due but can still wait. After a second hour and one second
            // it is overdue.
            Assert.False(store.IsCopyOverdue);
            clock.Advance(TimeSpan.FromHours(1).TotalSeconds + 1);
            Assert.True(store.IsCopyOverdue);
            store.CopyDaily();
            Assert.False(store.IsCopyOverdue);
            store.Accounts.Edit(1).Password = "new";
            // The server never removes an account, but damage can.
            store.Accounts.Remove(count);
            store.Teams.Remove(1);
            store.Commit();
            // The copy must still hold account 30 after this second call, because the check below
            // expects the account back.
            store.CopyDaily();
            // Keeps the log of the open store for the case of a killed server below.
            File.Copy(file + "-wal", oldLog);
        }
        ErasePage(file);
        using (var store = DataStore.Open(file))
        {
            // Accounts that are missing come back from the copy, those on the erased page as well
            // as the removed one. The removed team stays away.
            Assert.Equal((count, 0), (store.Accounts.All.Count, store.Teams.All.Count));
            // Account 1 is readable in the database, so its newer password wins over the one in
            // the copy.
            Assert.Equal("new", store.Accounts.Find(1)!.Password);
        }
        clock.Advance(1);
        // Cuts the text of one record short. The database itself stays intact, but the record
        // can't be read, so it is taken from the copy.
        TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = substr(record, 1, 100) WHERE id = 9");
        using (var store = DataStore.Open(file)) Assert.Equal(1000, store.Accounts.Find(9)!.Password.Length);
        // If the server was killed, its write-ahead log is still there, but doesn't belong to the copy.
        File.Delete(file);
        File.Copy(oldLog, file + "-wal");
        using (var store = DataStore.Open(file)) Assert.Equal(count, store.Accounts.All.Count);
        // SQLite takes an empty file for a valid database without tables, so it reports no damage
        // by itself. The accounts can come from nowhere but the copy.
        File.WriteAllBytes(file, []);
        using (var store = DataStore.Open(file)) Assert.Equal(count, store.Accounts.All.Count);
        // If the copy is damaged as well, everything else in it is still used.
        File.WriteAllText(file, "damaged");
        ErasePage(Path.Combine(folder.FullName, "server-copy.db"));
        // The erased page costs one to four accounts, which leaves 26 to 29. The upper limit shows
        // that the page did hold accounts.
        using (var store = DataStore.Open(file)) Assert.InRange(store.Accounts.All.Count, count - 4, count - 1);
    }

    /// <summary>
    /// Runs on demand only, since it opens the store once for every 512 bytes of the file.
    /// </summary>
    [Fact(Explicit = true)]
    public void With_the_daily_copy_no_damaged_sector_loses_a_player()
    {
        const int count = 60, sectorSize = 512;
        var clock = new ManualClock();
        // The fixed seed gives the same record lengths and the same damage in each run, so a
        // failure can be repeated.
        var random = new Random(1);
        Host.Current = new Host { Log = options.Log, Time = clock };
        var file = Path.Combine(folder.FullName, "server.db");
        using (var store = DataStore.Open(file))
        {
            for (var id = 1; id <= count; id++) store.Accounts.Add(id, new Account { Password = new string('x', random.Next(3000)) });
            store.Commit();
            clock.Advance(TimeSpan.FromDays(1).TotalSeconds);
            store.CopyDaily();
        }
        var database = File.ReadAllBytes(file);
        for (var position = 0; position < database.Length; position += sectorSize)
        {
            // Starts from the intact bytes each time, so that just one sector is damaged.
            var damaged = database.ToArray();
            damaged.AsSpan(position, sectorSize).Fill(random.Next(2) == 0 ? byte.MinValue : byte.MaxValue);
            File.WriteAllBytes(file, damaged);
            // Each damaged file is renamed after the current time.
            clock.Advance(1);
            // Closed at the end of each round, before the next one overwrites the file.
            using var store = DataStore.Open(file);
            Assert.True(store.Accounts.All.Count == count, $"{store.Accounts.All.Count} accounts are left after damage at {position}.");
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
            // Pooling is off, so that the end of the using block really closes the file.
            reader.Open();
            using var command = reader.CreateCommand();
            command.CommandText = "SELECT id FROM accounts";
            using var rows = command.ExecuteReader();
            // Having read one row without finishing, the reader keeps its view of the database
            // open and holds up the merging.
            Assert.True(rows.Read());
            Assert.Equal(0, anna.Rename("Anna"));
            world.Run(2);
        }
        // The reader is gone now. The server has to try the merging again, though nothing new was
        // written.
        world.Run(2);
        var copy = Path.Combine(folder.FullName, "server.db");
        // The log is left behind on purpose: the new name is in the copy only if it was merged.
        File.Copy(Path.Combine(world.DataFolder, "server.db"), copy);
        using var store = DataStore.Open(copy);
        Assert.Equal("Anna", store.Accounts.Find(anna.Id)?.Player.Name);
    }

    [Fact]
    public void The_server_survives_a_database_that_can_neither_be_written_nor_read()
    {
        using var world = new TestWorld { ExpectedError = "no such table" };
        var anna = world.NewPlayer("anna").LogIn();
        Assert.Equal(0, anna.Rename("Anna"));
        // With the table under another name, reading and writing both fail, while the file stays
        // intact.
        world.ChangeAccounts("ALTER TABLE accounts RENAME TO unavailable");
        Assert.Equal(ErrCode.UNHANDLED_EXCEPTION, anna.Rename("Bertha"));
        world.ChangeAccounts("ALTER TABLE unavailable RENAME TO accounts");
        // The name is "Anna" and not "Bertha": a change that couldn't be saved must not live on in
        // memory.
        Assert.Equal("Anna", anna.LogIn().Player!.Name);
        Assert.Equal(0, anna.Rename("Clara"));
        // The later change was written too, and nothing is left over from the time without a
        // table.
        Assert.Empty(world.FindUnsavedRecords());
    }

    [Fact]
    public void A_player_whose_toy_or_skin_no_longer_exists_gets_another_toy()
    {
        using var world = new TestWorld();
        var (anna, ben) = (world.NewPlayer("anna").LogIn(), world.NewPlayer("ben").LogIn());
        // Both players are new, so Ben's toy is the one that both must have in the end.
        var starterToy = ben.Player!.CharacterClassId;
        SetField(anna, "CharacterClassId", "999");
        // Ben keeps his toy but gets a skin that doesn't exist. The json function makes SQLite
        // store an object, where the bare text would become a string.
        SetField(ben, "SelectedCharacterSkinId", $"json('{{\"{starterToy}\": 9999}}')");
        // The changed records are read from the file when the server starts again.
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
        // Writes one direction only: Anna follows the robots 1 and 2, and nothing says that they
        // follow her.
        SetFollows(anna.Id, 1, 2);
        // All players of a server meet the same robots, so a robot can follow more players than people can.
        SetFollows(1, [.. Enumerable.Range(1000, Const.MAX_FOLLOWER)]);
        // The second start must not count them again.
        for (var start = 0; start < 2; start++) world.KillServer();
        anna.LogIn();
        var friends = anna.Get<PlayerGetFriendsResponse>(ReqType.PLAYER_GET_FRIENDS,
            new PlayerGetFriendsRequest { PlayerID = anna.Id, PageCount = 10, FriendState = FriendState.Both });
        // Both robots now follow her back, and after two starts the counters still stand at 2.
        Assert.Equal([1, 2], friends.FriendsList.Select(friend => friend!.PlayerId).Order());
        Assert.Equal((2, 2), (anna.Player!.FansCount, anna.Player.BothFollowCount));

        void SetFollows(int follower, params int[] followed)
        {
            // Becomes, for the ids 1 and 2, the members "1": 5, "2": 5 of a JSON object. The
            // doubled braces below put the outer pair around them.
            var times = string.Join(", ", followed.Select(id => $"\"{id}\": 5"));
            world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Follows', json('{{{times}}}')) WHERE id = {follower}");
        }
    }

    [Fact]
    public void Players_of_an_earlier_version_have_the_level_that_their_experience_now_gives()
    {
        using var world = new TestWorld("anna");
        var anna = world.NewVeteran("anna");
        var level = anna.LogIn().Player!.Level;
        // Changes the stored level alone. The experience stays, so the start has to work out the
        // old level from it.
        world.ChangeAccounts($"UPDATE accounts SET record = json_set(record, '$.Player.Level', 1) WHERE id = {anna.Id}");
        world.KillServer();
        Assert.Equal(level, anna.LogIn().Player!.Level);
    }

    [Fact]
    public void The_server_names_an_unreadable_account_and_keeps_the_database()
    {
        using (new PracticeServer(options)) { }
        // This is valid JSON, but a number stands where the player's object belongs.
        TestWorld.ChangeAccounts(folder.FullName, "UPDATE accounts SET record = '{\"Player\":5}' WHERE id = 3");
        var error = Assert.Throws<IOException>(() => new PracticeServer(options));
        Assert.Contains($"Record 3 of accounts in {Path.Combine(folder.FullName, "server.db")}", error.Message);
        // Without a copy to take the record from, the start fails. The database keeps its name,
        // and nothing is set aside or left beside it.
        Assert.Single(folder.GetFiles("server.db*"));
    }

    [Fact]
    public void A_mistake_in_a_robots_name_only_costs_that_name()
    {
        var table = Path.Combine(folder.CreateSubdirectory(Const.CONFIG_PATH).FullName, "text_name.csv");
        // The quotation mark in the third line is never closed. It must not swallow the line after
        // it.
        File.WriteAllText(table, """
            string,string
            key,en_US
            robot_name_Momo,"Mo, mo
            robot_name_Bitey,Nibbles
            """);
        var caller = Host.Current;
        // ReadNames takes no arguments: it finds the folder and the log through Host.Current,
        // which is put back right after the call.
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
        // The second server gets another port, so that the folder is all they could quarrel about.
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
        // Deleting the lock file doesn't help, because the running server writes it again.
        File.Delete(Path.Combine(folder.FullName, "server.lock"));
        // One second of steps gives the first server time to write its lock file again.
        for (var step = 0; step < PracticeServer.StepsPerSecond; step++) first.Step();
        Assert.Throws<DataInUseException>(() => new PracticeServer(options with { Port = 2 }));
    }
}
