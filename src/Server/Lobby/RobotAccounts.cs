using Common;

namespace Server;

/// <summary>
/// The robots who fill empty seats. They have records like everybody, so that they can be looked at, followed and beaten.
/// </summary>
static class RobotAccounts
{
    /// <summary>With these stars there is somebody to overtake after every two or three wins.</summary>
    static readonly (string Name, GenderType Gender, int Stars)[] all =
    [
        ("Pip Pepper", GenderType.Female, 2), ("Momo", GenderType.Female, 4), ("Grumbleye", GenderType.Male, 6),
        ("Captain Rust", GenderType.Male, 8), ("Crusty Joe", GenderType.Male, 11), ("Chompers", GenderType.Male, 14),
        ("Prickly Pete", GenderType.Male, 18), ("Sunny Side", GenderType.Female, 22), ("Butterkin", GenderType.Female, 27),
        ("Bitey", GenderType.Female, 31), ("Wobbly Wanda", GenderType.Female, 36), ("Sir Squeak", GenderType.Male, 40),
        ("Noodle Nell", GenderType.Female, 45), ("Button Bob", GenderType.Male, 49), ("Tin Tilda", GenderType.Female, 54),
    ];

    /// <summary>
    /// Robots lose standing and sitting: with a whole side on its back, the stands of a result are one heap without faces.
    /// </summary>
    static readonly int[] UprightLosses = [5001, 5002];

    /// <summary>Makes those that don't exist yet, and gives the others what they lack.</summary>
    public static void CreateMissing(Table<Account> accounts)
    {
        var known = accounts.All.Select(account => account.Player).Where(player => player.IsRobot).ToDictionary(player => player.Name);
        foreach (var (index, (name, gender, stars)) in all.Index())
        {
            if (known.TryGetValue(name, out var before))
            {
                // Those of older data have none.
                if (before.Score == 0) Place(accounts.Edit(before.Id).Player);
                continue;
            }
            var player = NewPlayer.Create(accounts.NextId, name);
            Place(player);
            player.Name = name;
            player.IsRobot = true;
            player.Icon = $"PlayerIcon/pi{index % 6}";
            player.WinActionId = PoseOf(RewardType.WinAction, index);
            player.LoseActionId = UprightLosses[index % UprightLosses.Length];
            player.MVPActionId = PoseOf(RewardType.MVPAction, index);
            player.ActiveWinActionIds.Add(player.WinActionId);
            player.ActiveLoseActionIds.Add(player.LoseActionId);
            player.ActiveMVPActionIds.Add(player.MVPActionId);
            accounts.Add(player.Id, new Account { Player = player });

            void Place(Player robot)
            {
                robot.Gender = gender;
                robot.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = stars });
            }
        }
    }

    /// <summary>What each robot is called in any language, by its name. Nobody else may be, or he would be taken for one.</summary>
    public static ILookup<string, string> NamesInAllLanguages { get; } = ReadNames();

    static ILookup<string, string> ReadNames()
    {
        var names = from text in CsvUtils.OpenCSV<string>(Const.CONFIG_PATH + "text_name.csv", "key")
                    where text.Key.StartsWith(Const.ROBOT_NAME_KEY, StringComparison.Ordinal)
                    from shown in text.Value.Values.OfType<string>()
                    where shown != text.Key
                    select (Name: text.Key[Const.ROBOT_NAME_KEY.Length..], Shown: shown);
        return names.ToLookup(name => name.Name, name => name.Shown);
    }

    /// <summary>Those that nobody takes for one of the people who are there. When none is left, any will do.</summary>
    public static Player[] ExceptSimilarNames(IEnumerable<string> people, Player[] robots)
    {
        var unlike = robots.Where(robot => !people.Any(person => Resembles(robot.Name, person))).ToArray();
        return unlike.Length > 0 ? unlike : robots;
    }

    /// <summary>
    /// Whether a word of the robot's name stands in the person's, or that in the robot's: Pip Pepper is like Pip and like pipsqueak.
    /// </summary>
    static bool Resembles(string robot, string person)
    {
        const int Least = 3;
        if (person.Length >= Least && Holds(robot, person)) return true;
        return robot.Split(' ').Any(word => word.Length >= Least && Holds(person, word));

        static bool Holds(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Not all win and lose in the same way.</summary>
    static int PoseOf(RewardType type, int index)
    {
        var poses = RewardManager.Instance.GetRewardsByType(type);
        return poses[index % poses.Count];
    }
}
