using System.Reflection;
using System.Text.RegularExpressions;

namespace Common;

/// <summary>
/// Loads all tables and texts, and looks for ids and text keys that don't exist, both in the tables and in the records of entities and
/// modes.
/// </summary>
sealed partial class TableCheck(GameEntityManager entities, GameManager games, IReadOnlyList<(string File, object Record)> records)
{
    static readonly string[] textFiles =
        ["text_game.csv", "text_common.csv", "text_window.csv", "text_message.csv", "text_name.csv", "text_other.csv", "text_error.csv"];

    /// <summary>Enums whose member names are translated for players.</summary>
    static readonly Type[] namedEnumerations =
        [typeof(RewardType), typeof(RewardQuality), typeof(PlayerItemType), typeof(MoneyReason), typeof(VoiceMsgType)];

    readonly List<ConfigProblem> problems = [];
    /// <summary>
    /// The keys of all text tables, without trailing whitespace. CheckTexts fills the set, so
    /// HasText finds nothing before that.
    /// </summary>
    readonly HashSet<string> texts = [];
    readonly RewardManager rewards = new();
    readonly WeaponKitManager kits = new();
    readonly CompleteActionManager poses = new();
    readonly FunctionLimitManager limits = new();
    readonly NumericalManager levels = new();
    readonly PlayerRankManager ranks = new();
    readonly TextManager messages = new();
    readonly AccessoryMutexManager accessories = new();
    readonly ChatChannelManager channels = new();

    /// <summary>
    /// Call this once per instance: the keys and problems are kept, so a second run would report
    /// the text keys as duplicates.
    /// </summary>
    public IReadOnlyList<ConfigProblem> Run()
    {
        // The names in the list have no extension, so Find is needed to tell tables from other
        // files, such as the lists of nicknames.
        foreach (var name in Host.Current.Content.List(Const.CONFIG_PATH.TrimEnd('/')))
            if (Host.Current.Content.Find(Const.CONFIG_PATH + name)!.EndsWith(".csv"))
                ForEachRow(name + ".csv", row => row.ThrowOnFormatWarning());
        // Each Init has its own CatchProblems, so that a broken table doesn't keep the others from
        // loading. The managers created in the list have no field because no later check asks them
        // for anything.
        foreach (var manager in new ConfigManager[]
        {
            rewards, kits, poses, limits, levels, ranks, messages, accessories, channels, new PlayerLevelManager(),
            new EntityLimitManager(), new EntityWeightManager(), new StateMutexManager(), new AnimationManager(), new GuideTable(),
        }) CatchProblems(manager.Init);
        // This comes first because the checks after it look up text keys.
        CheckTexts();
        CheckRewards();
        CheckWeapons();
        CheckProgress();
        foreach (var (file, record) in records) CheckRecord(file, record);
        CheckKnownKeys();
        return problems;
    }

    void CheckTexts()
    {
        List<string> languages = [];
        // Each language is also the name of a column in the text tables, so this list must be
        // complete before they are read.
        ForEachRow("language_list.csv", row =>
        {
            var language = row.Get<string>("language");
            languages.Add(language);
            var names = $"nickname_{language}";
            Require(row, "language", Host.Current.Content.Find(Const.CONFIG_PATH + names) != null, $"{names}.txt");
        });
        foreach (var file in textFiles)
            ForEachRow(file, row =>
            {
                var key = row.Get<string>("key");
                // Keys that differ only in trailing whitespace count as the same key. The
                // exception ends the check of this row only; its key is already in the set, so it
                // isn't reported as missing too.
                if (!texts.Add(key.TrimEnd())) throw row.Problem("key", $"{key} occurs twice in the text tables");
                // Order and repetition don't matter: "{1} beat {0}" and "{0}, {0}: {1}" both give
                // "{0}{1}". A translation with only "{0}" differs and is reported.
                var placeholders = languages.Select(language => GetPlaceholders(row.Get<string>(language)));
                if (placeholders.Distinct().Count() > 1) throw row.Problem("key", $"the texts of {key} have different placeholders");
            });
    }

    /// <summary>Returns the different placeholders of a translation, in a fixed order.</summary>
    static string GetPlaceholders(string text) =>
        string.Concat(PlaceholderPattern().Matches(text).Select(match => match.Value).Distinct().Order());

    /// <summary>
    /// Matches only plain numbers in braces, such as {0}. Anything else in braces, such as {0:N1},
    /// isn't compared.
    /// </summary>
    [GeneratedRegex(@"\{\d+\}")] private static partial Regex PlaceholderPattern();

    void CheckRewards()
    {
        ForEachRow("reward_config.csv", row =>
        {
            // A row that the manager doesn't know by its id is skipped, as there is no reward to
            // check.
            if (rewards.GetRewardInfo(row.Get("id", 0)) is not { } reward) return;
            Require(row, "name", HasText(reward.Name) && HasText($"{reward.Id}_memo"), $"text {reward.Name} or {reward.Id}_memo");
            // The type of a reward decides which table or record must have the same id. Types that
            // aren't listed here pass without a lookup.
            var exists = reward.RewardType switch
            {
                RewardType.Character or RewardType.CharacterSkin => entities.GetEntityInfo(reward.Id) is CharacterInfo,
                RewardType.WeaponKit => kits.GetInfo(reward.Id) != null,
                RewardType.WinAction or RewardType.LoseAction or RewardType.MVPAction => poses.GetInfo(reward.Id) != null,
                _ => true,
            };
            Require(row, "id", exists, $"{reward.RewardType} {reward.Id}");
            var picture = $"Image/{reward.Picture}";
            Require(row, "id", reward.Picture == "" || ConfigCheck.HasFile(picture), picture);
            var toy = reward.CharacterId;
            if (toy > 0) Require(row, "character_id", entities.GetEntityInfo(toy) is CharacterInfo, $"character {toy}");
            // This is thrown last because it ends the checks of the row, unlike Require, which
            // catches its own exception.
            if (reward is { RewardType: RewardType.Character, CanDrop: true })
                throw row.Problem("can_drop", "toys are never in chests, so this has no effect");
        });
        // The reverse of the check above: a reward for an action needs a row in this table, and
        // each row here needs a reward.
        ForEachRow("complete_action.csv", row =>
        {
            Require(row, "id", rewards.GetRewardInfo(row.Get<int>("id")) != null, $"reward {row["id"]}");
            Require(row, "trigger", ConfigCheck.HasEffect(row.Get<int>("trigger")), $"effect {row["trigger"]}");
        });
        // Only playable toys and their skins have tricks, so each of these characters must be a reward.
        foreach (var (file, record) in records)
            if (record is CharacterInfo { SkillList.Count: > 0, ClassId: var id } && rewards.GetRewardInfo(id) == null)
                problems.Add(new ConfigProblem(file, 0, "Players can never get this toy: reward_config.csv has no row for it."));
    }

    void CheckWeapons()
    {
        ForEachRow("weapon_kits.csv", row =>
        {
            if (kits.GetInfo(row.Get("id", 0)) is not { } kit) return;
            // A missing reward gives null, which isn't equal to WeaponKit either, so one condition
            // covers both a missing reward and one of the wrong type.
            Require(row, "id", rewards.GetRewardInfo(kit.ClassId)?.RewardType == RewardType.WeaponKit, $"reward {kit.ClassId}");
            RequireText(row, "name", kit.NameKey);
            RequireText(row, "memo", kit.MemoKey);
            Require(row, "effect", kit.EffectTrigger <= 0 || ConfigCheck.HasEffect(kit.EffectTrigger), $"effect {kit.EffectTrigger}");
            foreach (var weapon in kit.FitWeapons)
                Require(row, "weapons", entities.GetEntityInfo(weapon) is WeaponInfo, $"weapon {weapon}");
            // Parameters are optional, and GetSkills returns nothing for values that are neither
            // an id nor a list of combo steps.
            foreach (var skill in kit.Params?.Values.SelectMany(GetSkills) ?? [])
                Require(row, "param", entities.GetEntityInfo(skill) is SkillInfo, $"skill {skill}");
        });
        ForEachRow("entity_weight.csv", row =>
        {
            var id = row.Get<int>("class_id");
            Require(row, "class_id", entities.GetEntityInfo(id) != null, $"entity {id}");
        });
        ForEachRow("entity_limit.csv", row =>
        {
            // Every column except rank holds entity ids. They must have the type int, because the
            // cast unboxes the value and CatchProblems doesn't handle a failed cast.
            foreach (var (column, id) in row.Where(cell => cell.Key != "rank"))
                Require(row, column, entities.GetEntityInfo((int)id!) != null, $"entity {id}");
        });
        ForEachRow("accessory_mutex.csv", row =>
        {
            // The names of the columns after the first are accessory ids themselves, so they must
            // be numbers. They are checked together with the id in the row's own "from" cell.
            foreach (var id in row.Table.Columns.Skip(1).Select(int.Parse).Append(row.Get<int>("from")))
                Require(row, "from", entities.GetEntityInfo(id) is AccessoryInfo, $"accessory {id}");
        });
    }

    static IEnumerable<int> GetSkills(object param) => param switch
    {
        int id => [id],
        List<WeaponComboSkillInfo> steps => steps.Select(step => step.SkillId),
        _ => [],
    };

    void CheckProgress()
    {
        ForEachRow("function_limit.csv", row =>
        {
            // The index is the id of a mode only in rows of this type, so other rows aren't looked
            // up.
            if (row.Get<FunctionType>("type") == FunctionType.Game)
                Require(row, "index", games.GetGameInfo(row.Get<int>("index")) != null, $"mode {row["index"]}");
        });
        RequireTemplates("guide.csv", "prefab", "Prefabs/Guide");
        RequireTemplates("bottom_dialog.csv", "icon_prefab", "Prefabs/BottomDialog");
        ForEachRow("exp_message.csv", row => RequireText(row, "message", row.Get<string>("message")));
        ForEachRow("bottom_dialog.csv", row => RequireText(row, "text", row.Get<string>("text")));
    }

    void RequireTemplates(string table, string column, string folder) => ForEachRow(table, row =>
    {
        // An empty cell means that the row uses no template, which is allowed.
        if (row.Get(column, "") is { Length: > 0 } name)
            Require(row, column, ConfigCheck.HasFile($"{folder}/{name}"), $"template {folder}/{name}");
    });

    void CheckRecord(string file, object record)
    {
        // The first matching case counts, so the special cases must stay above the general ones. A
        // skill 12 of a playable toy, for example, needs the texts 12_name and 12_memo.
        IEnumerable<string> keys = record switch
        {
            CharacterInfo { IsPlayer: true } toy =>
                [toy.Name, toy.Memo, .. toy.SkillList.SelectMany<int, string>(skill => [$"{skill}_name", $"{skill}_memo"])],
            WeaponInfo { ShowInLobby: true } weapon =>
                [weapon.Name, weapon.Memo, weapon.KillerText, $"{weapon.ClassId}_name", $"weapon_manual_des1_{weapon.ClassId}"],
            EntityInfo entity => [entity.Name, entity.Memo, entity.KillerText],
            GameInfoTeamC4 mode => [mode.Name, mode.Title, mode.TGoal, mode.CTGoal],
            GameInfo mode => [mode.Name, mode.Title, mode.Goal],
            _ => [],
        };
        // Empty keys are skipped here because not every record needs every text. CheckNameAndIcon
        // reports those that must not be empty.
        foreach (var key in keys.Where(key => key != "")) RequireText(file, key);
        CheckNameAndIcon(file, record);
        if (record is CharacterInfo { IsPlayer: true, ClassId: var id }) Require(file, rewards.GetRewardInfo(id) != null, $"reward {id}");
        if (record is GameInfo game) CheckMode(file, game);
    }

    void CheckMode(string file, GameInfo mode)
    {
        var key = mode.LevelCfgKey;
        // The key is a suffix of the file name: "_x" stands for level_exp_x.csv, and an empty key
        // for level_exp.csv.
        Require(file, levels.LevelExpCfgDict.ContainsKey($"level_exp{key}.csv"), $"table of levels \"{key}\"");
        Require(file, levels.LevelPropCfgDict.ContainsKey($"level_prop{key}.csv"), $"table of level properties \"{key}\"");
        // Only normal modes need a limit, a picture and a memo.
        if (!mode.NormalGame) return;
        Require(file, limits.GetGameLimit(mode.ClassId) > 0, $"row for the mode {mode.ClassId} in function_limit.csv");
        var picture = $"Image/GameRecordImage/{mode.ClassId}";
        Require(file, ConfigCheck.HasFile(picture), picture);
        RequireText(file, $"{mode.Name}_memo");
    }

    /// <summary>Checks that everything that players pick up, wear or play has a name and an icon.</summary>
    void CheckNameAndIcon(string file, object record)
    {
        string[] needed = record switch
        {
            WeaponInfo => [nameof(WeaponInfo.Name), nameof(WeaponInfo.KillerText), nameof(WeaponInfo.Icon), nameof(WeaponInfo.GameIcon)],
            ItemInfo or AccessoryInfo or CharacterInfo { IsPlayer: true } => [nameof(EntityInfo.Name), nameof(EntityInfo.Icon)],
            _ => [],
        };
        // Members are found by name on the record's actual type, so each name in the list must
        // exist there.
        foreach (var member in needed.Where(member => JsonMembers.Get(JsonMembers.Find(record.GetType(), member)!, record) is ""))
            problems.Add(new ConfigProblem(file, 0, $"{member} is missing, but the game shows it to players."));
    }

    /// <summary>Checks the text keys that the program composes itself.</summary>
    void CheckKnownKeys()
    {
        const string errors = Const.CONFIG_PATH + "text_error.csv", names = Const.CONFIG_PATH + "text_name.csv";
        // The names of the fields are the text keys, so a new error code needs a text with exactly
        // its name.
        foreach (var code in typeof(ErrCode).GetFields(BindingFlags.Public | BindingFlags.Static | BindingFlags.DeclaredOnly))
            RequireText(errors, code.Name);
        // These keys contain the number of the code, not its name. The range covers eight
        // consecutive codes from ERR_NONE on, so it must grow if codes are added after them.
        foreach (var code in Enumerable.Range(LinkErrCode.ERR_NONE, 8).Append(LinkErrCode.ERR_USR_START))
            RequireText(errors, $"err_{code}");
        // The keys consist of type and member, such as RewardType.Character.
        foreach (var type in namedEnumerations)
            foreach (var member in Enum.GetNames(type)) RequireText(Const.CONFIG_PATH + "text_common.csv", $"{type.Name}.{member}");
        foreach (var type in Enum.GetValues<ChatChannelType>())
            Require(Const.CONFIG_PATH + "chat_channel.csv", channels.GetChannelByType(type) != null, $"channel {type}");
        for (var rank = 1; rank <= ranks.MaxRank; rank++) RequireText(names, $"rank_{rank}");
        for (var grade = 1; grade <= ranks.MaxGrade; grade++) RequireText(names, $"grade_{grade}");
    }

    bool HasText(string key) => texts.Contains(key);

    void RequireText(CsvRow row, string column, string key) => Require(row, column, HasText(key), $"text {key}");
    /// <summary>
    /// The file only says where to report the problem. The key itself may be in any of the text
    /// tables.
    /// </summary>
    void RequireText(string file, string key) => Require(file, HasText(key), $"text {key}");

    /// <summary>
    /// Throws and catches at once: row.Problem supplies the place in the table, and the remaining
    /// checks of the row still run.
    /// </summary>
    void Require(CsvRow row, string column, bool exists, string what) => CatchProblems(() =>
    {
        if (!exists) throw row.Problem(column, $"there is no {what}");
    });

    void Require(string file, bool exists, string what)
    {
        if (!exists) problems.Add(new ConfigProblem(file, 0, $"There is no {what}."));
    }

    void ForEachRow(string file, Action<CsvRow> check) => CatchProblems(() => CsvUtils.Read(Const.CONFIG_PATH + file, row =>
    {
        // A check reads only some of the columns. CsvUtils checks the columns after the last row,
        // so the flag has to be set while rows are read.
        row.Table.AcceptsAllColumns = true;
        check(row);
    }));

    void CatchProblems(Action step)
    {
        // One exception can carry the problems of many rows, because CsvUtils collects them until
        // the table has been read. Exceptions of other types aren't caught and end the run.
        try { step(); }
        catch (ConfigException e) { problems.AddRange(e.Problems); }
    }
}
