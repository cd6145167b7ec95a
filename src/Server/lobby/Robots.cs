using Common;

namespace Server;

/// <summary>The robots who fill empty seats. They have records like everybody, so that they can be looked at, followed and beaten.</summary>
static class Robots
{
    static readonly string[] names =
        ["Pip Pepper", "Momo", "Grumbleye", "Captain Rust", "Crusty Joe", "Chompers", "Prickly Pete", "Sunny Side", "Butterkin", "Bitey",
         "Wobbly Wanda", "Sir Squeak", "Noodle Nell", "Button Bob", "Tin Tilda"];

    /// <summary>Robots lose standing and sitting: with a whole side on its back, the stands of a result are one heap without faces.</summary>
    static readonly int[] UprightLosses = [5001, 5002];

    /// <summary>Makes those that don't exist yet.</summary>
    public static void Make(Table<Account> accounts)
    {
        var known = accounts.All.Where(account => account.Player.IsRobot).Select(account => account.Player.Name).ToHashSet();
        foreach (var (index, name) in names.Index())
        {
            if (known.Contains(name)) continue;
            var player = NewPlayer.Make(accounts.NextId, name);
            (player.Name, player.IsRobot, player.Icon) = (name, true, $"PlayerIcon/pi{index % 6}");
            player.ActiveWinActionIds.Add(player.WinActionId = PoseOf(RewardType.WinAction, index));
            player.ActiveLoseActionIds.Add(player.LoseActionId = UprightLosses[index % UprightLosses.Length]);
            player.ActiveMVPActionIds.Add(player.MVPActionId = PoseOf(RewardType.MVPAction, index));
            accounts.Add(player.Id, new Account { Player = player });
        }
    }

    /// <summary>What robots are called in any language. Nobody else may be, or he would be taken for one.</summary>
    public static HashSet<string> NamesInAllLanguages() => CsvUtils.OpenCSV<string>(Const.CONFIG_PATH + "text_name.csv", "key")
        .Where(text => text.Key.StartsWith(Const.ROBOT_NAME_KEY, StringComparison.Ordinal))
        .SelectMany(text => text.Value.Values.OfType<string>()).ToHashSet(StringComparer.OrdinalIgnoreCase);

    /// <summary>Those that nobody takes for one of the people who are there. When none is left, any will do.</summary>
    public static Player[] Unlike(IEnumerable<string> people, Player[] robots)
    {
        var unlike = robots.Where(robot => !people.Any(person => Resembles(robot.Name, person))).ToArray();
        return unlike.Length > 0 ? unlike : robots;
    }

    /// <summary>Whether a word of the robot's name stands in the person's, or that in the robot's: Pip Pepper is like Pip and like pipsqueak.</summary>
    static bool Resembles(string robot, string person)
    {
        const int Least = 3;
        return robot.Split(' ').Any(word => word.Length >= Least && Holds(person, word)) || person.Length >= Least && Holds(robot, person);

        static bool Holds(string name, string part) => name.Contains(part, StringComparison.OrdinalIgnoreCase);
    }

    /// <summary>Not all win and lose in the same way.</summary>
    static int PoseOf(RewardType type, int index)
    {
        var poses = RewardManager.Instance.GetRewardsByType(type);
        return poses[index % poses.Count];
    }
}
