using Common;

namespace Server;

/// <summary>
/// The accounts of the robots that fill empty seats. They have records like all players, so people can view, follow and overtake them.
/// </summary>
static class RobotAccounts
{
    /// <summary>The numbers of stars are chosen so that players can overtake a robot after every two to five wins.</summary>
    static readonly (string Name, GenderType Gender, int Stars)[] definitions =
    [
        ("Pip Pepper", GenderType.Female, 2), ("Momo", GenderType.Female, 4), ("Grumbleye", GenderType.Male, 6),
        ("Captain Rust", GenderType.Male, 8), ("Crusty Joe", GenderType.Male, 11), ("Chompers", GenderType.Male, 14),
        ("Prickly Pete", GenderType.Male, 18), ("Sunny Side", GenderType.Female, 22), ("Butterkin", GenderType.Female, 27),
        ("Bitey", GenderType.Female, 31), ("Wobbly Wanda", GenderType.Female, 36), ("Sir Squeak", GenderType.Male, 40),
        ("Noodle Nell", GenderType.Female, 45), ("Button Bob", GenderType.Male, 49), ("Tin Tilda", GenderType.Female, 54),
    ];

    /// <summary>
    /// Defeat poses in which the robots stand or sit. If a whole side lay on its back, the result screen would show a heap without faces.
    /// </summary>
    static readonly int[] UprightLosses = [5001, 5002];

    /// <summary>Creates missing robots, and completes the accounts of robots from older data.</summary>
    public static void CreateMissing(Table<Account> accounts)
    {
        var existing = accounts.All.Select(account => account.Player).Where(player => player.IsRobot).ToDictionary(player => player.Name);
        foreach (var (index, (name, gender, stars)) in definitions.Index())
        {
            if (existing.TryGetValue(name, out var robot))
            {
                // Robots from older data have no stars yet.
                if (robot.Score == 0) SetGenderAndStars(accounts.Edit(robot.Id).Player);
                continue;
            }
            var player = NewPlayer.Create(accounts.NextId, name);
            SetGenderAndStars(player);
            player.Name = name;
            player.IsRobot = true;
            player.Icon = $"PlayerIcon/pi{index % 6}";
            player.WinActionId = GetPose(RewardType.WinAction, index);
            player.LoseActionId = UprightLosses[index % UprightLosses.Length];
            player.MVPActionId = GetPose(RewardType.MVPAction, index);
            player.ActiveWinActionIds.Add(player.WinActionId);
            player.ActiveLoseActionIds.Add(player.LoseActionId);
            player.ActiveMVPActionIds.Add(player.MVPActionId);
            accounts.Add(player.Id, new Account { Player = player });

            void SetGenderAndStars(Player robot)
            {
                robot.Gender = gender;
                robot.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = stars });
            }
        }
    }

    /// <summary>
    /// The names of each robot in all languages, by its original name. Players can't use them, or they would be mistaken for that robot.
    /// </summary>
    public static ILookup<string, string> NamesInAllLanguages { get; } = ReadNames();

    internal static ILookup<string, string> ReadNames()
    {
        var names = new List<(string Name, string Shown)>();
        try
        {
            CsvUtils.Read(Const.CONFIG_PATH + "text_name.csv", AddNames);
        }
        catch (ConfigException problem)
        {
            // All other rows have been read. A mistake in a text is no reason to keep everybody from playing.
            Host.Current.Log.Error(problem.Message);
        }
        return names.ToLookup(name => name.Name, name => name.Shown);

        void AddNames(CsvRow row)
        {
            row.Table.AcceptsAllColumns = true;
            var key = row.Get("key", "")!;
            if (!key.StartsWith(Const.ROBOT_NAME_KEY, StringComparison.Ordinal)) return;
            foreach (var shown in row.Values.OfType<string>())
                if (shown != key) names.Add((key[Const.ROBOT_NAME_KEY.Length..], shown));
        }
    }

    /// <summary>
    /// Returns the robots whose names can't be mistaken for any person's name, or all robots if there are no such robots.
    /// </summary>
    public static Player[] ExceptSimilarNames(IEnumerable<string> people, Player[] robots)
    {
        var distinct = robots.Where(robot => !people.Any(person => Resembles(robot.Name, person))).ToArray();
        return distinct.Length > 0 ? distinct : robots;
    }

    /// <summary>
    /// Whether the person's name contains a word of the robot's name or is itself part of that name: Pip Pepper
    /// resembles Pip and pipsqueak.
    /// </summary>
    static bool Resembles(string robot, string person)
    {
        const int MinLength = 3;
        if (person.Length >= MinLength && ContainsIgnoringCase(robot, person)) return true;
        return robot.Split(' ').Any(word => word.Length >= MinLength && ContainsIgnoringCase(person, word));

        static bool ContainsIgnoringCase(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Returns a pose by the robot's index, so that robots don't all celebrate in the same way.</summary>
    static int GetPose(RewardType type, int index)
    {
        var poses = RewardManager.Instance.GetRewardsByType(type);
        return poses[index % poses.Count];
    }
}
