using Common;

namespace Server;

/// <summary>
/// The accounts of the robots that fill empty seats. They have records like all players, so people can view, follow and overtake them.
/// </summary>
static class RobotAccounts
{
    /// <summary>A robot's character. Its name, toy and picture belong together, so that players recognise it.</summary>
    /// <param name="Look">The class of the toy that it always plays with, or of one of the toy's skins.</param>
    /// <param name="Icon">The number of its picture.</param>
    /// <param name="Stars">The numbers are chosen so that players can overtake a robot after every two to five wins.</param>
    sealed record RobotCharacter(string Name, GenderType Gender, int Look, int Icon, int Stars)
    {
        public string IconName => $"PlayerIcon/pi{Icon}";
    }

    static readonly RobotCharacter[] characters =
    [
        new("Pip Pepper", GenderType.Female, Look: 170, Icon: 7, Stars: 2),
        new("Momo", GenderType.Female, Look: 110, Icon: 0, Stars: 4),
        new("Grumbleye", GenderType.Male, Look: 140, Icon: 4, Stars: 6),
        new("Captain Rust", GenderType.Male, Look: 4703, Icon: 32, Stars: 8),
        new("Crusty Joe", GenderType.Male, Look: 4201, Icon: 10, Stars: 11),
        new("Chompers", GenderType.Male, Look: 150, Icon: 5, Stars: 14),
        new("Prickly Pete", GenderType.Male, Look: 160, Icon: 6, Stars: 18),
        new("Sunny Side", GenderType.Female, Look: 100, Icon: 1, Stars: 22),
        new("Butterkin", GenderType.Female, Look: 120, Icon: 2, Stars: 27),
        new("Bitey", GenderType.Female, Look: 4501, Icon: 17, Stars: 31),
        new("Wobbly Wanda", GenderType.Female, Look: 4001, Icon: 28, Stars: 36),
        new("Sir Squeak", GenderType.Male, Look: 4302, Icon: 18, Stars: 40),
        new("Noodle Nell", GenderType.Female, Look: 130, Icon: 3, Stars: 45),
        new("Button Bob", GenderType.Male, Look: 4401, Icon: 24, Stars: 49),
        new("Tin Tilda", GenderType.Female, Look: 4303, Icon: 27, Stars: 54),
    ];

    /// <summary>
    /// Defeat poses in which the robots stand or sit. If a whole side lay on its back, the result screen would show a heap without faces.
    /// </summary>
    static readonly int[] UprightLosses = [5001, 5002];

    /// <summary>Creates missing robots, and completes the accounts of robots from older data.</summary>
    public static void CreateMissing(Table<Account> accounts)
    {
        var existing = accounts.All.Select(account => account.Player).Where(player => player.IsRobot).ToDictionary(player => player.Name);
        foreach (var (index, character) in characters.Index())
        {
            if (existing.TryGetValue(character.Name, out var robot))
            {
                if (robot.Score == 0 || robot.Icon != character.IconName || GetLook(robot) != character.Look)
                    SetCharacter(accounts.Edit(robot.Id).Player, character);
                continue;
            }
            var player = NewPlayer.Create(accounts.NextId, character.Name);
            SetCharacter(player, character);
            player.Name = character.Name;
            player.IsRobot = true;
            player.WinActionId = GetPose(RewardType.WinAction, index);
            player.LoseActionId = UprightLosses[index % UprightLosses.Length];
            player.MVPActionId = GetPose(RewardType.MVPAction, index);
            player.ActiveWinActionIds.Add(player.WinActionId);
            player.ActiveLoseActionIds.Add(player.LoseActionId);
            player.ActiveMVPActionIds.Add(player.MVPActionId);
            accounts.Add(player.Id, new Account { Player = player });
        }
        FollowBackAll(accounts);
    }

    static void SetCharacter(Player robot, RobotCharacter character)
    {
        (robot.Gender, robot.Icon) = (character.Gender, character.IconName);
        var look = RewardInfo.Find(character.Look)!;
        robot.Reward(look.CharacterId);
        robot.Reward(look);
        robot.Use(look);
        if (robot.Score == 0) robot.Award(new Dictionary<PlayerItemType, int> { [PlayerItemType.Score] = character.Stars });
    }

    /// <summary>Makes robots follow all players who follow them. In older data, they follow nobody.</summary>
    static void FollowBackAll(Table<Account> accounts)
    {
        foreach (var account in accounts.All)
            foreach (var id in account.Follows.Keys)
            {
                if (accounts.Find(id) is not { Player.IsRobot: true } robot || robot.Follows.ContainsKey(account.Player.Id)) continue;
                if (!FollowBack(accounts.Edit(id), accounts.Edit(account.Player.Id))) continue;
                robot.Player.BothFollowCount++;
                account.Player.BothFollowCount++;
            }
    }

    /// <summary>
    /// Makes a robot follow a player who follows it, so that players without human friends can fill a room as well. Robots can follow any
    /// number of players, because all players of a server meet the same robots.
    /// </summary>
    /// <returns>Whether the robot has started to follow the player.</returns>
    public static bool FollowBack(Account robot, Account follower)
    {
        if (!robot.Follows.TryAdd(follower.Player.Id, TimeManager.Instance.GetTime())) return false;
        robot.Player.FollowersCount++;
        follower.Player.FansCount++;
        return true;
    }

    /// <summary>Returns the class of a robot's toy or, if it wears one, of its skin.</summary>
    public static int GetLook(Player robot) => robot.GetSelectedSkin(robot.CharacterClassId);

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
