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

    readonly TraceEnvironment trace;
    readonly Sessions sessions;
    readonly Matches matches;
    readonly PictureFolder pictures;
    readonly Lobby lobby;

    readonly List<int> personIds = [];

    /// <summary>The latest connection of each person, in the same order.</summary>
    readonly List<Link> links = [];

    readonly (int Number, Type Record)[] requestKinds, teamKinds;
    readonly int[] rewards, modes, robots;
    readonly byte[] picture;
    int sentCount, doneCount;

    public TracedLobby(TraceEnvironment trace)
    {
        this.trace = trace;
        var (store, outbox) = (trace.Store, trace.Outbox);
        sessions = new Sessions(store, outbox);
        var options = new ServerOptions { DataFolder = trace.Folder, Time = trace.Clock, Log = trace.Log, Random = Host.Current.Random };
        matches = new Matches(store, sessions, outbox, options);
        pictures = new PictureFolder(Path.Combine(trace.Folder, "pictures"), action => action(), isSynchronous: true);
        var notices = Path.Combine(trace.Folder, "notices.csv");
        lobby = new Lobby(store, sessions, matches, pictures, notices, (call, work) => outbox.Answer(call, work()));
        for (var i = 0; i < People; i++)
        {
            personIds.Add(AddPerson(i));
            links.Add(trace.NewLink());
            Arrive(i);
        }

        requestKinds = [.. lobby.Requests.RequestTypes];
        teamKinds = [.. requestKinds.Where(kind => IsForTeams(kind.Number, kind.Record))];
        rewards = [.. Enumerable.Range(0, 20000).Where(id => RewardInfo.Find(id) != null)];
        modes = [.. GameManager.Instance.GameInfoDict.Keys.Order()];
        robots = [.. store.Accounts.All.Where(account => account.Player.IsRobot).Select(account => account.Player.Id)];
        var files = Directory.EnumerateFiles("content", "*.png", SearchOption.AllDirectories).Order().Select(File.ReadAllBytes);
        picture = files.First(file => PictureFile.IsValid(file, 256));
    }

    static bool IsForTeams(int number, Type record)
    {
        // These two requests have no record of their own.
        if (number is ReqType.PLAYER_TEAM_LEAVE or ReqType.PLAYER_TEAM_START_GAME) return true;
        return record.Name.StartsWith("PlayerTeam", StringComparison.Ordinal);
    }

    int AddPerson(int number)
    {
        var person = trace.Add(number, rank: 1 + number * 3);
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
            trace.Clock.Advance(1.0 / PracticeServer.StepsPerSecond);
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
            Act(trace.Random.Next(personIds.Count));
        }
        return $"{trace.Traffic.Sum}, {trace.Traffic.Bytes} bytes, {doneCount} of {sentCount} requests done, {trace.SummariseProblems(5)}";
    }

    void Finish()
    {
        trace.Store.Commit();
        trace.Outbox.Send();
    }

    /// <summary>Lets somebody send a request, lose their connection, or come back.</summary>
    void Act(int index)
    {
        if (trace.Random.Next(900) == 0) sessions.HandleDisconnect(links[index]);
        if (sessions.Find(personIds[index]) is not { Link: not null } me)
        {
            if (trace.Random.Next(200) == 0) Arrive(index);
            return;
        }
        // Requests about teams depend on each other, so they are sent more often than the others.
        var kind = trace.AnyOf(trace.Random.Next(3) == 0 ? teamKinds : requestKinds);
        if (rareRequests.Contains(kind.Number) && trace.Random.Next(8) != 0) return;
        SendRequest(me, kind.Number, Fill(kind.Record));
    }

    void Arrive(int index)
    {
        links[index] = trace.NewLink();
        var session = sessions.CreatePending(personIds[index]);
        trace.Outbox.BeginRequest();
        var greeting = new IntArrayRequest { ValArray = [personIds[index], session.Cookie] };
        sessions.Requests.Handle(new Call(links[index], 1), ReqType.PM_CONNECT, greeting);
        Finish();
    }

    void SendRequest(Session me, int number, RequestData request)
    {
        trace.Outbox.BeginRequest();
        var call = new Call(me.Link!, number);
        try
        {
            var reply = lobby.Answer(me, call, number, request);
            sentCount++;
            if (reply.Code == 0) doneCount++;
            if (reply != Reply.Later) trace.Outbox.Answer(call, reply);
            Finish();
        }
        catch (Exception error)
        {
            trace.Traffic.Add($"{error.GetType().Name} {error.Message}");
            trace.AddProblem(error.Message);
            trace.Outbox.Clear();
            trace.Store.Rollback();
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
            case bool: return trace.Random.Next(2) == 0;
            case Enum: return trace.AnyOf(field.FieldType);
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
        "GameClassId" => trace.AnyOf(modes),
        "TeamId" => AnyTeam(),
        "Faction" => trace.Random.Next(-1, 2),
        "Index" => trace.Random.Next(5),
        "Id" or "Val" => trace.Random.Next(3) switch { 0 => trace.AnyOf(rewards), 1 => trace.Random.Next(8), _ => Person() },
        _ when name.Contains("Player", StringComparison.Ordinal) => Person(),
        _ => trace.Random.Next(8),
    };

    int AnyTeam()
    {
        var teams = trace.Store.Teams.All.Select(team => team.Id).Order().ToArray();
        return teams.Length > 0 ? trace.AnyOf(teams) : 100000;
    }

    int Person() => trace.Random.Next(4) == 0 ? trace.AnyOf(robots) : trace.AnyOf(personIds);

    /// <summary>Returns numbers such as those in a request to fit a kit into a weapon's slot.</summary>
    int[] Numbers()
    {
        var numbers = new int[trace.Random.Next(2, 4)];
        for (var i = 0; i < numbers.Length; i++)
        {
            if (i == 2) numbers[i] = trace.AnyOf(rewards);
            else numbers[i] = trace.Random.Next(3) == 0 ? 301 : trace.Random.Next(3);
        }
        return numbers;
    }

    uint Channel()
    {
        if (trace.Random.Next(2) == 0) return ChatChannelManager.WorldChannel;
        return trace.Store.Teams.All.FirstOrDefault() is { } team ? ChatChannelManager.GetTeamChannel(team.Id) : 5;
    }

    string Text() => trace.Random.Next(6) switch
    {
        0 => "Pip",
        1 => "Person",
        2 => $"Name {trace.Random.Next(50)}",
        3 => $"remote_1_0v1_{Person()}_{trace.Random.Next(2)}_260802153000.png",
        4 => "hello there",
        _ => $"{Person()}",
    };
}
