using System.Reflection;
using Common;
using Server;

namespace Bench;

/// <summary>A lobby in which some people come and go, and send random requests of all kinds.</summary>
sealed class TracedLobby : IDisposable
{
    const int People = 6, Steps = 600 * PracticeServer.StepsPerSecond;

    /// <summary>Requests that are sent rarely. Otherwise nobody would stay in a team, or everybody would be in a match.</summary>
    static readonly int[] rareRequests =
    [
        ReqType.PLAYER_TEAM_LEAVE, ReqType.PLAYER_TEAM_KICK, ReqType.PLAYER_TEAM_START_GAME, ReqType.PLAYER_START_GAME,
    ];

    readonly TraceEnvironment ground;
    readonly Sessions sessions;
    readonly Matches matches;
    readonly PictureFolder pictures;
    readonly Lobby lobby;

    /// <summary>The ids of the people, and their latest connections in the same order.</summary>
    readonly List<int> people = [];
    readonly List<Link> links = [];

    readonly (int Number, Type Record)[] kinds, teamKinds;
    readonly int[] rewards, modes, robots;
    readonly byte[] picture;
    int asked, done;

    public TracedLobby(TraceEnvironment ground)
    {
        this.ground = ground;
        var (store, outbox) = (ground.Store, ground.Outbox);
        sessions = new Sessions(store, outbox);
        var options = new ServerOptions { DataFolder = ground.Folder, Time = ground.Clock, Log = ground.Log, Random = Host.Current.Random };
        matches = new Matches(store, sessions, outbox, options);
        pictures = new PictureFolder(Path.Combine(ground.Folder, "pictures"), action => action(), isSynchronous: true);
        var notices = Path.Combine(ground.Folder, "notices.csv");
        lobby = new Lobby(store, sessions, matches, pictures, notices, (call, work) => outbox.Answer(call, work()));
        for (var i = 0; i < People; i++)
        {
            people.Add(AddPerson(i));
            links.Add(ground.NewLink());
            Arrive(i);
        }

        kinds = [.. lobby.Requests.RequestTypes];
        teamKinds = [.. kinds.Where(kind => IsForTeams(kind.Number, kind.Record))];
        rewards = [.. Enumerable.Range(0, 20000).Where(id => RewardInfo.Find(id) != null)];
        modes = [.. GameManager.Instance.GameInfoDict.Keys.Order()];
        robots = [.. store.Accounts.All.Where(account => account.Player.IsRobot).Select(account => account.Player.Id)];
        var files = Directory.EnumerateFiles("content", "*.png", SearchOption.AllDirectories).Order().Select(File.ReadAllBytes);
        picture = files.First(file => PictureFile.IsValid(file, 256));
    }

    static bool IsForTeams(int number, Type record)
    {
        // Two of them have no record of their own.
        if (number is ReqType.PLAYER_TEAM_LEAVE or ReqType.PLAYER_TEAM_START_GAME) return true;
        return record.Name.StartsWith("PlayerTeam", StringComparison.Ordinal);
    }

    int AddPerson(int number)
    {
        var person = ground.Add(number, rank: 1 + number * 3);
        person.IsGM = number == People - 1;
        person.Award(new Dictionary<PlayerItemType, int>
        {
            [PlayerItemType.Money] = 5000, [PlayerItemType.Medal] = 500, [PlayerItemType.Chest] = 3,
            [PlayerItemType.Diamond] = 100, [PlayerItemType.Exp] = 10000,
        });
        return person.Id;
    }

    public void Dispose() => pictures.Dispose();

    /// <returns>A line that summarises what happened.</returns>
    public string Play()
    {
        for (var step = 0; step < Steps; step++)
        {
            ground.Clock.Advance(1.0 / PracticeServer.StepsPerSecond);
            matches.Step((work, _) =>
            {
                work();
                Finish();
                return true;
            });
            if (step % PracticeServer.StepsPerSecond == 0)
            {
                sessions.Step();
                lobby.Step();
                Finish();
            }
            Act(ground.Random.Next(people.Count));
        }
        return $"{ground.Traffic.Sum}, {ground.Traffic.Bytes} bytes, {done} of {asked} requests done, {ground.SummariseProblems(5)}";
    }

    void Finish()
    {
        ground.Store.Commit();
        ground.Outbox.Send();
    }

    /// <summary>Lets somebody send a request, lose their connection, or come back.</summary>
    void Act(int index)
    {
        if (ground.Random.Next(900) == 0) sessions.HandleDisconnect(links[index]);
        if (sessions.Find(people[index]) is not { Link: not null } me)
        {
            if (ground.Random.Next(200) == 0) Arrive(index);
            return;
        }
        // Requests about teams depend on each other, so they are sent more often than the others.
        var kind = ground.AnyOf(ground.Random.Next(3) == 0 ? teamKinds : kinds);
        if (rareRequests.Contains(kind.Number) && ground.Random.Next(8) != 0) return;
        Ask(me, kind.Number, Fill(kind.Record));
    }

    void Arrive(int index)
    {
        links[index] = ground.NewLink();
        var session = sessions.CreatePending(people[index]);
        ground.Outbox.BeginRequest();
        var greeting = new IntArrayRequest { ValArray = [people[index], session.Cookie] };
        sessions.Requests.Handle(new Call(links[index], 1), ReqType.PM_CONNECT, greeting);
        Finish();
    }

    void Ask(Session me, int number, RequestData request)
    {
        ground.Outbox.BeginRequest();
        var call = new Call(me.Link!, number);
        try
        {
            var reply = lobby.Answer(me, call, number, request);
            asked++;
            if (reply.Code == 0) done++;
            if (reply != Reply.Later) ground.Outbox.Answer(call, reply);
            Finish();
        }
        catch (Exception error)
        {
            ground.Traffic.Add($"{error.GetType().Name} {error.Message}");
            ground.AddProblem(error.Message);
            ground.Outbox.Clear();
            ground.Store.Rollback();
        }
    }

    // ---- requests that may make sense

    RequestData Fill(Type record)
    {
        var request = (RequestData)Activator.CreateInstance(record)!;
        foreach (var field in record.GetFields(BindingFlags.Public | BindingFlags.Instance))
            if (!field.IsInitOnly) field.SetValue(request, Value(field, field.GetValue(request)));
        return request;
    }

    object? Value(FieldInfo field, object? defaultValue)
    {
        switch (defaultValue)
        {
            case int: return Number(field.Name);
            case uint: return Channel();
            case bool: return ground.Random.Next(2) == 0;
            case Enum: return ground.AnyOf(field.FieldType);
            case List<int> list:
                for (var i = 0; i < 5; i++) list.Add(Number(field.Name.Contains("Game") ? "GameClassId" : "PlayerId"));
                return list;
        }
        if (field.FieldType == typeof(string)) return Text();
        if (field.FieldType == typeof(byte[])) return picture;
        return field.FieldType == typeof(int[]) ? Numbers() : defaultValue;
    }

    int Number(string name) => name switch
    {
        "GameClassId" => ground.AnyOf(modes),
        "TeamId" => AnyTeam(),
        "Faction" => ground.Random.Next(-1, 2),
        "Index" => ground.Random.Next(5),
        "Id" or "Val" => ground.Random.Next(3) switch { 0 => ground.AnyOf(rewards), 1 => ground.Random.Next(8), _ => Person() },
        _ when name.Contains("Player", StringComparison.Ordinal) => Person(),
        _ => ground.Random.Next(8),
    };

    int AnyTeam()
    {
        var teams = ground.Store.Teams.All.Select(team => team.Id).Order().ToArray();
        return teams.Length > 0 ? ground.AnyOf(teams) : 100000;
    }

    int Person() => ground.Random.Next(4) == 0 ? ground.AnyOf(robots) : ground.AnyOf(people);

    /// <summary>Returns numbers such as those for fitting a kit into a slot of a weapon.</summary>
    int[] Numbers()
    {
        var numbers = new int[ground.Random.Next(2, 4)];
        for (var i = 0; i < numbers.Length; i++)
        {
            if (i == 2) numbers[i] = ground.AnyOf(rewards);
            else numbers[i] = ground.Random.Next(3) == 0 ? 301 : ground.Random.Next(3);
        }
        return numbers;
    }

    uint Channel()
    {
        if (ground.Random.Next(2) == 0) return ChatChannelManager.WorldChannel;
        return ground.Store.Teams.All.FirstOrDefault() is { } team ? ChatChannelManager.GetTeamChannel(team.Id) : 5;
    }

    string Text() => ground.Random.Next(6) switch
    {
        0 => "Pip",
        1 => "Person",
        2 => $"Name {ground.Random.Next(50)}",
        3 => $"remote_1_0v1_{Person()}_{ground.Random.Next(2)}_260802153000.png",
        4 => "hello there",
        _ => $"{Person()}",
    };
}
