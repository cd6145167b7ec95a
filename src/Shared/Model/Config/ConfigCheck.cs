using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Base;

namespace Common;

/// <summary>
/// Loads all configuration and reports problems that would otherwise only appear during play, such as unknown keys, missing ids and texts,
/// and files that aren't in the list of their folder.
/// </summary>
public sealed partial class ConfigCheck(IConfigUsage? usage)
{
    readonly ConfigFiles files = new(strict: true, usage);
    readonly GameEntityManager entities = new();
    readonly GameManager games = new();
    readonly GridTerrainManager terrain = new();
    readonly StatusCatalogue statuses = new();
    readonly IndicateInfoManager indicators = new();
    readonly AnimationManager tracks = new();
    readonly EntityWeightManager weights = new();

    /// <summary>All ids that the records refer to.</summary>
    readonly HashSet<int> referencedIds = [];

    /// <summary>Checks the content of the current thread's host and returns all problems.</summary>
    /// <param name="usage">Defines which settings the program uses; null to skip the search for settings without effect.</param>
    public static IReadOnlyList<ConfigProblem> Run(IConfigUsage? usage = null) => new ConfigCheck(usage).Check();

    IReadOnlyList<ConfigProblem> Check()
    {
        files.CatchProblems(GameEntityManager.Folder, () => entities.Load(files));
        files.CatchProblems(GridTerrainManager.Folder, () => terrain.Load(files));
        files.CatchProblems(GameManager.Folder, () => games.Load(files));
        statuses.Load(files);
        indicators.Load(files);
        files.CatchProblems(Const.CONFIG_PATH + "Animation", tracks.Init);
        files.CatchProblems(Const.CONFIG_PATH, weights.Init);
        CheckClassIds();
        CheckTypes();
        CheckSkills();
        foreach (var (file, record) in files.Records) CheckReferences(file, record);
        CheckUses();
        CheckIdConstants(GameEntityManager.Folder + "entity_list.txt", typeof(ClassIds), id => entities.GetEntityInfo(id) != null);
        CheckIdConstants(Const.CONFIG_PATH + "status_list.json", typeof(StatusIds), id => statuses.GetStatusInfo(id) != null);
        foreach (var status in statuses.StatusInfoDict.Values) CheckForCycle(status);
        foreach (var info in games.GameInfoDict.Values) CheckStartPositions(info);
        CheckMaps();
        CheckObtainable();
        CheckLists();
        CheckEntityTypes();
        CheckGameTypes();
        files.Problems.AddRange(new TableCheck(entities, games, files.Records).Run());
        return [.. files.Problems.Distinct()];
    }

    /// <summary>Reports entities and skill steps that load correctly but have no effect in this game.</summary>
    void CheckUses()
    {
        if (usage == null) return;
        foreach (var (file, record) in files.Records)
            if (record is EntityInfo entity && !usage.SupportsType(entity.GetType()))
                Report(file, $"This game doesn't support entities of the type {entity.EntityType}.");
            else if (record is WeaponInfo weapon && !usage.SupportsWeapon(weapon))
                Report(file, nameof(weapon.Use), $"Use: there is no class {weapon.Use}Use in src/Server/Match/Combat/Weapons.");
            else if (record is SkillTriggerInfo { TriggerType: var step } && !usage.SupportsStep(step))
                Report(file, $"This game doesn't support skill steps of the type {step}.");
    }

    /// <summary>Checks that the configuration defines all ids that the code names as constants.</summary>
    void CheckIdConstants(string file, Type ids, Func<int, bool> exists)
    {
        foreach (var id in ids.GetFields())
            if (!exists((int)id.GetValue(null)!))
                Report(file, $"There is no {id.GetValue(null)}, but the code uses it as {ids.Name}.{id.Name}.");
    }

    /// <summary>Checks the references in a record and in the records that it contains. A member's name tells what it refers to.</summary>
    void CheckReferences(string file, object record)
    {
        foreach (var member in JsonMembers.GetAll(record.GetType()))
        {
            var value = JsonMembers.Get(member, record);
            if (member.GetCustomAttribute<SameLengthAsAttribute>() is { } attribute)
                CheckLength(file, record, member.Name, (IList)value!, attribute);
            if (value is int id) CheckReference(file, record, member.Name, id);
            else if (value is string name) CheckReference(file, member.Name, name);
            else if (value is IEnumerable<int> ids) foreach (var each in ids) CheckReference(file, record, member.Name, each);
            else if (value is IEnumerable items) foreach (var item in items) CheckNested(item);
            else CheckNested(value);
        }

        void CheckNested(object? value)
        {
            if (value?.GetType() is { IsClass: true } type && type.Namespace == nameof(Common)) CheckReferences(file, value);
        }
    }

    void CheckReference(string file, object record, string name, int id)
    {
        if (id <= 0) return;
        var isOwnId = name == "ClassId" && record is EntityInfo or GameInfo or GridTerrainInfo or StatusInfo;
        if (isOwnId) return;
        var (kind, exists) = name switch
        {
            _ when SkillName().IsMatch(name) => ("skill", entities.GetEntityInfo(id) is SkillInfo),
            _ when StatusName().IsMatch(name) => ("status", statuses.GetStatusInfo(id) != null),
            _ when WeaponName().IsMatch(name) => ("weapon", entities.GetEntityInfo(id) is WeaponInfo),
            _ when EffectName().IsMatch(name) => ("effect", HasEffect(id)),
            "IndicateId" => ("indicator", indicators.GetIndicateInfo(id) != null),
            "Catalog" => ("catalogue in entity_weight.csv", weights.CfgDict.ContainsKey(id)),
            _ when TerrainName().IsMatch(name) => ("terrain", terrain.GetGridTerrainInfo(id) != null),
            _ when EntityName().IsMatch(name) => ("entity", entities.GetEntityInfo(id) != null),
            _ => ("", true),
        };
        if (!exists) Report(file, name, $"{name}: there is no {kind} {id}.", id);
        referencedIds.Add(id);
    }

    [GeneratedRegex("(Effect(ID|Id|Ids|Trigger|Back)?|Trigger(ID|Id)|^EndTrigger)$")]
    private static partial Regex EffectName();

    [GeneratedRegex("Skill(Id|ID|Ids|List|OnHit|OnMiss|)$")]
    private static partial Regex SkillName();

    [GeneratedRegex("(Status(List)?|Action(Id|ID|Ids|List|Back)?|^Next)$")]
    private static partial Regex StatusName();

    [GeneratedRegex("^(WeaponIds|(Default|Relive)Weapon(List|ClassId)?)$")]
    private static partial Regex WeaponName();

    [GeneratedRegex("^(LifeEndTerrainClassId|TerrainObjectClassId|ChangeClassIdList|GridTerrain(Type)?Ids)$")]
    private static partial Regex TerrainName();

    [GeneratedRegex("^(.*ClassI[dD]|EntityId(List)?|IdList|MonsterIds|PreloadEntityId|PoisonFog|ReliveOperateEntity)$")]
    private static partial Regex EntityName();

    /// <summary>Reports a status that leads back to itself through Next, because a character could never get rid of it.</summary>
    void CheckForCycle(StatusInfo status)
    {
        const string file = Const.CONFIG_PATH + "status_list.json";
        var next = statuses.GetStatusInfo(status.Next);
        for (var steps = statuses.StatusInfoDict.Count; steps > 0 && next != null && next != status; steps--)
            next = statuses.GetStatusInfo(next.Next);
        if (next != status) return;
        var line = ResouceUtils.FindLine(file, $"\"ClassId\": {status.ClassId},");
        files.Problems.Add(new ConfigProblem(file, line, $"Next: {status.Next} leads back to {status.ClassId} in an endless loop."));
    }

    /// <summary>Reports weapons that the lobby lists but players can never get.</summary>
    void CheckObtainable()
    {
        foreach (var (file, record) in files.Records)
            if (record is WeaponInfo { ShowInLobby: true, ClassId: var id } && !referencedIds.Contains(id))
                Report(file, "Players can never get this weapon: no WeaponSpawn, store or mode lists it.");
    }

    void CheckLength(string file, object record, string name, IList values, SameLengthAsAttribute attribute)
    {
        var entries = (IList?)JsonMembers.Get(JsonMembers.Find(record.GetType(), attribute.List)!, record) ?? Array.Empty<int>();
        if (values.Count == entries.Count || attribute.MayBeEmpty && values.Count == 0) return;
        Report(file, name, $"{name} has {values.Count} values, but {attribute.List} has {entries.Count} entries: "
            + "each entry needs one value, in the same order.");
    }

    /// <summary>Checks a string that names a file, a recorded track or a column of weights.</summary>
    void CheckReference(string file, string member, string name)
    {
        if (name == "") return;
        var folder = member switch
        {
            "Icon" or "GameIcon" or "PrepareBg" or "GameImage" or "GameLvUpImage" => "Image",
            "SceneName" => "Scene",
            "MapName" => "Config/Map",
            "UI" => "Prefabs/NewUI",
            "GameSelectorPrefab" => "Prefabs",
            _ => null,
        };
        if (folder != null && !HasFile($"{folder}/{name}"))
        {
            var hint = Spelling.Hint(name, Host.Current.Content.List($"Bundles/{folder}"));
            Report(file, member, $"{member}: there is no {folder}/{name}.{hint}");
        }
        if (member.EndsWith("WeightPostfix") && !weights.CfgDict.Values.Any(rows => rows[0].Table.Columns.Contains($"weight{name}")))
            Report(file, member, $"{member}: entity_weight.csv has no column weight{name}.");
        if ((member.EndsWith("Track") || member.EndsWith("TrackName")) && tracks.GetAnimationData(name) == null)
            Report(file, member, $"{member}: there is no track {name}.");
    }

    public static bool HasFile(string path) => Host.Current.Content.Find("Bundles/" + path) != null;

    public static bool HasEffect(int id) => HasFile($"Prefabs/Trigger/{id}");

    /// <summary>
    /// Checks that each faction has a start position and each wave of monsters a spawner. Modes in which a plane drops the characters need
    /// no start positions.
    /// </summary>
    void CheckStartPositions(GameInfo info)
    {
        var file = files.Records.First(entry => entry.Record == info).File;
        if (info.FactionPlayerCount.Count == 0) Report(file, "FactionPlayerCount is missing.");
        if (info is GameInfoVudur) return;
        for (var faction = 0; faction < info.FactionPlayerCount.Count; faction++)
            if (!info.MixedStartPos && info.StartPosList.ElementAtOrDefault(faction) is not { List.Count: > 0 })
                Report(file, $"Faction {faction} has no start position.");
        if (info is GameInfoMonsterDefence defence) CheckWaves(file, defence);
    }

    void CheckWaves(string file, GameInfoMonsterDefence info)
    {
        foreach (var (wave, batch) in info.BatchInfos.Index())
            if (!info.EntityList.Exists(entity => entity.Tag == batch.MonsterSpawnerTag))
                Report(file, $"Wave {wave + 1} has no monsters: nothing in EntityList has the tag {batch.MonsterSpawnerTag}.");
    }

    void CheckMaps()
    {
        foreach (var name in Host.Current.Content.List(MapFile.Folder.TrimEnd('/')))
            if (name != "legend") files.CatchProblems(MapFile.Folder + name + ".txt", () => CheckMap(name));
        foreach (var (file, record) in files.Records)
            if (record is GameInfo { MapName: var name } && HasFile($"Config/Map/{name}") && !HasFile($"Image/Map/{name}"))
                Report(file, "MapName", $"MapName: there is no Image/Map/{name}, so matches have no minimap. "
                    + $"Run art/ui/make Map/{name} to create it.");
    }

    void CheckMap(string name)
    {
        var file = MapFile.Folder + name + ".txt";
        var map = GameMap.Load(name);
        foreach (var record in map.Entities.Concat<object>(map.Spawns).Concat(map.Blocks)) CheckReferences(file, record);
        foreach (var tile in map.Tiles)
            if (tile.Terrain > 0 && terrain.GetGridTerrainInfo(tile.Terrain) == null)
                Report(file, $"{tile.Symbol}: there is no terrain {tile.Terrain}.");
        files.Problems.AddRange(new MapCheck(name, map).Run());
    }

    /// <summary>Checks that each entity type in the list has an enum member, a configuration class and an entity class.</summary>
    void CheckEntityTypes()
    {
        const string list = GameEntityManager.Folder + "entity_list.txt";
        foreach (var (index, line) in (ResouceUtils.LoadText(list) ?? "").Split('\n').Index())
        {
            var name = line.Trim();
            if (name != "" && FindMissingClass(name.Split('_')[0]) is { } missing)
                files.Problems.Add(new ConfigProblem(list, index + 1, $"{name}: {missing}"));
        }
    }

    /// <returns>A description of what is missing, or null.</returns>
    static string? FindMissingClass(string kind)
    {
        if (!Enum.TryParse<EntityType>(kind, out var type))
            return $"there is no {nameof(EntityType)} {kind}.{Spelling.Hint(kind, Enum.GetNames<EntityType>())}";
        if (GameEntityManager.GetInfoClass(type) is not { } infoClass)
            return $"entities of the type {kind} need a class {kind}Info in src/Shared/Model/Config.";
        var info = (EntityInfo)Activator.CreateInstance(infoClass)!;
        if (info.EntityType != type) return $"the constructor of {infoClass.Name} must set EntityType to {kind}.";
        if (GameEntityManager.GetEntityClass(info) == null)
            return $"entities of the type {kind} need a class {kind}Entity in src/Shared/Model/Entities.";
        return null;
    }

    /// <summary>Checks that the type of each mode has a configuration class, a class for matches, and rules.</summary>
    void CheckGameTypes()
    {
        foreach (var (file, record) in files.Records)
        {
            if (record is not GameInfo info) continue;
            var type = Enum.Parse<GameType>(Path.GetFileName(file).Split('_')[0]);
            if (FindMissingPart(type) is { } missing) Report(file, missing);
            else if (info.GameType != type) Report(file, $"The type {info.GameType} needs a file with {info.GameType} in its name.");
        }
    }

    /// <returns>A description of what is missing, or null.</returns>
    string? FindMissingPart(GameType type)
    {
        if (games.GameType2Type(type) is not { } infoClass)
            return $"Modes of the type {type} need a class {nameof(GameInfo)}{type} in src/Shared/Model/Config.";
        if (((GameInfo)Activator.CreateInstance(infoClass)!).GameType != type)
            return $"The constructor of {infoClass.Name} must set GameType to {type}.";
        if (GameManager.GetGameClass(type) == null)
            return $"Modes of the type {type} need a class {nameof(Game)}{type} in src/Shared/Model/Games.";
        return usage?.SupportsMode(type) == false ? $"ModeRules in src/Server/Match/Modes has no rules for the type {type}." : null;
    }

    /// <summary>Checks that each file name ends with the ClassId of its record, so that no id is used twice.</summary>
    void CheckClassIds()
    {
        foreach (var (file, record) in files.Records)
        {
            int? id = record switch { EntityInfo entity => entity.ClassId, GameInfo mode => mode.ClassId, _ => null };
            if (id != null && !Path.GetFileNameWithoutExtension(file).EndsWith($"_{id}"))
                Report(file, "ClassId", $"ClassId is {id}, but the file name has a different number.");
        }
    }

    /// <summary>
    /// Checks that records have the settings for their type. A file can change its type, but its name determines which settings it has.
    /// </summary>
    void CheckTypes()
    {
        foreach (var (file, record) in files.Records)
        {
            var (type, infoClass) = record switch
            {
                EntityInfo entity => ($"{entity.EntityType}", GameEntityManager.GetInfoClass(entity.EntityType)),
                SkillTriggerInfo step => ($"{step.TriggerType}", SkillTriggers.FindInfoType($"{step.TriggerType}")),
                _ => ("", null),
            };
            if (infoClass?.IsInstanceOfType(record) == false) Report(file, $"The type {type} needs a file with {type} in its name.");
        }
    }

    void CheckSkills()
    {
        foreach (var (file, record) in files.Records)
            if (record is SkillInfo { ActionType: MyActionType.Idle })
                Report(file, "ActionType is missing: it defines what the caster does during the skill.");
    }

    /// <summary>Reports files that aren't in the list of their folder, because the game never reads them.</summary>
    void CheckLists()
    {
        foreach (var (file, record) in files.Records)
            if (record is SkillInfo) CheckList(Path.ChangeExtension(file, null) + "/", "trigger_list.json");
        CheckList(GameEntityManager.Folder, "entity_list.txt");
        CheckList(GridTerrainManager.Folder, "entity_list.txt");
        CheckList(GameManager.Folder, "game_list.txt");
        CheckList(AnimationManager.Folder, "animation_list.txt");
        CheckList(IndicateInfoManager.Folder, "indicate_list.txt");
    }

    void CheckList(string folder, string list)
    {
        // Game modes load this file directly, so it doesn't have to be listed.
        const string common = "grid_terrain";
        var listedNames = ListedName().Matches(ResouceUtils.LoadText(folder + list) ?? "")
            .Select(static name => Path.GetFileNameWithoutExtension(name.Value));
        var knownNames = listedNames.Append(Path.GetFileNameWithoutExtension(list)).Append(common);
        foreach (var name in Host.Current.Content.List(folder.TrimEnd('/')).Except(knownNames))
            Report(folder + list, $"{name} is not listed here, so the game doesn't load it.");
    }

    [GeneratedRegex("[^\\s\"]+")] private static partial Regex ListedName();

    /// <summary>
    /// Reports a problem with the line that sets a member: the first line that contains both the member and the id or, without an id, the
    /// only line that contains the member. If there is no such line, for example because a base file sets the value, the problem has no
    /// line number.
    /// </summary>
    void Report(string file, string name, string message, int? id = null)
    {
        var lines = ResouceUtils.LoadText(file)?.Split('\n') ?? [];
        var matches = lines.Index().Where(line => line.Item.Contains($"\"{name}\""));
        if (id != null) matches = matches.Where(line => Regex.IsMatch(line.Item, $@"\b{id}\b"));
        int[] numbers = [.. matches.Select(line => line.Index + 1)];
        var isUnambiguous = id != null || numbers.Length == 1;
        files.Problems.Add(new ConfigProblem(file, isUnambiguous ? numbers.FirstOrDefault() : 0, message));
    }

    void Report(string file, string message) => files.Problems.Add(new ConfigProblem(file, 0, message));
}
