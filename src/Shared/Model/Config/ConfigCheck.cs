using System.Collections;
using System.Reflection;
using System.Text.RegularExpressions;
using Base;

namespace Common;

/// <summary>
/// Reads all configuration, and finds what the game would only notice while it is played: unknown keys, ids and texts
/// that nothing has, files that no list names.
/// </summary>
public sealed partial class ConfigCheck(IUses? uses)
{
    readonly ConfigFiles files = new(strict: true, uses);
    readonly GameEntityManager entities = new();
    readonly GameManager games = new();
    readonly GridTerrainManager terrain = new();
    readonly StatusCatalogue statuses = new();
    readonly AnimationManager tracks = new();
    readonly EntityWeightManager weights = new();

    /// <summary>All numbers that records name.</summary>
    readonly HashSet<int> named = [];

    /// <summary>All problems of the content that the thread's host has.</summary>
    /// <param name="uses">What the program makes of it; without, nothing is told about what does nothing.</param>
    public static IReadOnlyList<ConfigProblem> Run(IUses? uses = null)
    {
        var check = new ConfigCheck(uses);
        check.files.Guard(GameEntityManager.Folder, () => check.entities.Load(check.files));
        check.files.Guard(GridTerrainManager.Folder, () => check.terrain.Load(check.files));
        check.files.Guard(GameManager.Folder, () => check.games.Load(check.files));
        check.statuses.Load(check.files);
        new IndicateInfoManager().Load(check.files);
        check.files.Guard(Const.CONFIG_PATH + "Animation", check.tracks.Init);
        check.files.Guard(Const.CONFIG_PATH, check.weights.Init);
        check.CheckNumbers();
        foreach (var (file, record) in check.files.Records) check.Walk(file, record);
        check.CheckUses();
        check.CheckNamed(GameEntityManager.Folder + "entity_list.txt", typeof(ClassIds), id => check.entities.GetEntityInfo(id) != null);
        check.CheckNamed(Const.CONFIG_PATH + "status_list.json", typeof(StatusIds), id => check.statuses.GetStatusInfo(id) != null);
        foreach (var info in check.games.GameInfoDict.Values) check.CheckStarts(info);
        check.CheckMaps();
        check.CheckGiven();
        check.CheckLists();
        check.CheckKinds();
        check.files.Problems.AddRange(new TableCheck(check.entities, check.games, check.files.Records).Run());
        return [.. check.files.Problems.Distinct()];
    }

    /// <summary>Things and steps of skills that are read and then do nothing.</summary>
    void CheckUses()
    {
        if (uses == null) return;
        foreach (var (file, record) in files.Records)
            if (record is EntityInfo thing && !uses.Has(thing.GetType()))
                files.Problems.Add(new ConfigProblem(file, 0, $"This game does nothing with things of the kind {thing.EntityType}."));
            else if (record is WeaponInfo weapon && !uses.CanUse(weapon))
                Report(file, nameof(weapon.Use), $"Use: there is no class {weapon.Use}Use in src/Server/Match/Fight/Weapons.");
            else if (record is SkillTriggerInfo { TriggerType: var step } && !uses.Does(step))
                files.Problems.Add(new ConfigProblem(file, 0, $"This game does nothing in steps of the kind {step}."));
    }

    /// <summary>Looks up what code names.</summary>
    void CheckNamed(string file, Type ids, Func<int, bool> exists)
    {
        foreach (var id in ids.GetFields())
            if (!exists((int)id.GetValue(null)!)) files.Problems.Add(new ConfigProblem(file, 0, $"There is no {id.GetValue(null)}, which code names as {ids.Name}.{id.Name}."));
    }

    /// <summary>Looks up each number that by its name is the id of something.</summary>
    void Walk(string file, object record)
    {
        foreach (var member in JsonMembers.Of(record.GetType()))
        {
            var value = JsonMembers.Get(member, record);
            if (member.GetCustomAttribute<GoesWithAttribute>() is { } goes) Compare(file, record, member.Name, (IList)value!, goes);
            if (value is int id) Look(file, record, member.Name, id);
            else if (value is string name) Look(file, member.Name, name);
            else if (value is IEnumerable<int> ids) foreach (var each in ids) Look(file, record, member.Name, each);
            else if (value is IEnumerable) foreach (var item in (IEnumerable)value) WalkInto(item);
            else WalkInto(value);
        }

        void WalkInto(object? value)
        {
            if (value?.GetType() is { IsClass: true } type && type.Namespace == nameof(Common)) Walk(file, value);
        }
    }

    void Look(string file, object record, string name, int id)
    {
        if (id <= 0 || name == "ClassId" && record is EntityInfo or GameInfo or GridTerrainInfo or StatusInfo) return;
        var missing =
            SkillName().IsMatch(name) ? entities.GetEntityInfo(id) is not SkillInfo ? "skill" : null :
            StatusName().IsMatch(name) ? statuses.GetStatusInfo(id) == null ? "status" : null :
            WeaponName().IsMatch(name) ? entities.GetEntityInfo(id) is not WeaponInfo ? "weapon" : null :
            EffectName().IsMatch(name) ? !HasEffect(id) ? "effect" : null :
            name == "Catalog" ? !weights.CfgDict.ContainsKey(id) ? "catalogue in entity_weight.csv" : null :
            TerrainName().IsMatch(name) ? terrain.GetGridTerrainInfo(id) == null ? "terrain" : null :
            EntityName().IsMatch(name) && entities.GetEntityInfo(id) == null ? "entity" : null;
        if (missing != null) Report(file, name, $"{name}: there is no {missing} {id}.", id);
        named.Add(id);
    }

    /// <summary>Weapons that players read about and never find.</summary>
    void CheckGiven()
    {
        foreach (var (file, record) in files.Records)
            if (record is WeaponInfo { ShowInLobby: true, ClassId: var id } && !named.Contains(id))
                files.Problems.Add(new ConfigProblem(file, 0, "Nobody gets it: no WeaponSpawn, store or mode names it."));
    }

    void Compare(string file, object record, string name, IList values, GoesWithAttribute goes)
    {
        var entries = (IList?)JsonMembers.Get(JsonMembers.Find(record.GetType(), goes.List)!, record) ?? Array.Empty<int>();
        if (values.Count == entries.Count || goes.MayBeEmpty && values.Count == 0) return;
        Report(file, name, $"{name} has {values.Count} values, but {goes.List} has {entries.Count} entries: each needs one, in the same order.");
    }

    /// <summary>Looks up each text that names a recorded movement or a file.</summary>
    void Look(string file, string member, string name)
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
            Report(file, member, $"{member}: there is no {folder}/{name}.{Spelling.Hint(name, Host.Current.Content.List($"Bundles/{folder}"))}");
        if (member.EndsWith("WeightPostfix") && !weights.CfgDict.Values.Any(rows => rows[0].Table.Columns.Contains($"weight{name}")))
            Report(file, member, $"{member}: entity_weight.csv has no column weight{name}.");
        if ((member.EndsWith("Track") || member.EndsWith("TrackName")) && tracks.GetAnimationData(name) == null) Report(file, member, $"{member}: there is no movement {name}.");
    }

    public static bool HasFile(string path) => Host.Current.Content.Find("Bundles/" + path) != null;

    public static bool HasEffect(int id) => HasFile($"Prefabs/Trigger/{id}");

    [GeneratedRegex("(Effect(ID|Id|Ids|Trigger|Back)?|Trigger(ID|Id)|^EndTrigger)$")] private static partial Regex EffectName();
    [GeneratedRegex("Skill(Id|ID|Ids|List|OnHit|OnMiss|)$")] private static partial Regex SkillName();
    [GeneratedRegex("(Status(List)?|Action(Id|ID|Ids|List|Back)?|^Next)$")] private static partial Regex StatusName();
    [GeneratedRegex("^(WeaponIds|(Default|Relive)Weapon(List|ClassId)?)$")] private static partial Regex WeaponName();
    [GeneratedRegex("^(LifeEndTerrainClassId|TerrainObjectClassId|ChangeClassIdList|GridTerrain(Type)?Ids)$")] private static partial Regex TerrainName();
    [GeneratedRegex("^(.*ClassI[dD]|EntityId(List)?|IdList|MonsterIds|PreloadEntityId|PoisonFog|ReliveOperateEntity)$")] private static partial Regex EntityName();

    /// <summary>Everybody needs a place to start from, unless a plane drops him; and so do monsters.</summary>
    void CheckStarts(GameInfo info)
    {
        var file = files.Records.First(entry => entry.Record == info).File;
        if (info.FactionPlayerCount.Count == 0) files.Problems.Add(new ConfigProblem(file, 0, "FactionPlayerCount is missing."));
        if (info is GameInfoVudur) return;
        for (var faction = 0; faction < info.FactionPlayerCount.Count; faction++)
            if (!info.MixedStartPos && info.StartPosList.ElementAtOrDefault(faction) is not { List.Count: > 0 })
                files.Problems.Add(new ConfigProblem(file, 0, $"The faction {faction} has no place to start from."));
        foreach (var (wave, batch) in ((info as GameInfoMonsterDefence)?.BatchInfos ?? []).Index())
            if (!info.EntityList.Exists(thing => thing.Tag == batch.MonsterSpawnerTag))
                files.Problems.Add(new ConfigProblem(file, 0, $"Nobody comes in the wave {wave + 1}: nothing in EntityList has the tag {batch.MonsterSpawnerTag}."));
    }

    void CheckMaps()
    {
        foreach (var name in Host.Current.Content.List(MapText.Folder.TrimEnd('/')).Where(name => name != "legend"))
        {
            var file = MapText.Folder + name + ".txt";
            files.Guard(file, () =>
            {
                var map = GameMap.Load(name);
                foreach (var record in map.Entities.Concat<object>(map.Spawns).Concat(map.Blocks)) Walk(file, record);
                foreach (var sign in map.Signs.Where(sign => sign.Terrain > 0 && terrain.GetGridTerrainInfo(sign.Terrain) == null))
                    files.Problems.Add(new ConfigProblem(file, 0, $"{sign.Sign}: there is no terrain {sign.Terrain}."));
                files.Problems.AddRange(new MapCheck(name, map).Run());
            });
        }
        foreach (var (file, record) in files.Records)
            if (record is GameInfo { MapName: var name } && HasFile($"Config/Map/{name}") && !HasFile($"Image/Map/{name}"))
                Report(file, "MapName", $"MapName: there is no Image/Map/{name}, without which matches show no small map. art/ui/make Map/{name} draws it.");
    }

    /// <summary>A kind of things is a member of an enumeration and two classes.</summary>
    void CheckKinds()
    {
        const string list = GameEntityManager.Folder + "entity_list.txt";
        foreach (var (index, name) in (ResouceUtils.LoadText(list) ?? "").Split('\n').Select(line => line.Trim()).Index().Where(line => line.Item != ""))
        {
            var kind = name.Split('_')[0];
            var missing = !Enum.TryParse<EntityType>(kind, out var known) ? $"there is no {nameof(EntityType)} {kind}.{Spelling.Hint(kind, Enum.GetNames<EntityType>())}"
                : GameEntityManager.InfoClass(known) is not { } info ? $"things of the kind {kind} need a class {kind}Info in src/Shared/Model/Config."
                : GameEntityManager.EntityClass(info) == null ? $"things of the kind {kind} need a class {kind}Entity in src/Shared/Model/Entities."
                : null;
            if (missing != null) files.Problems.Add(new ConfigProblem(list, index + 1, $"{name}: {missing}"));
        }
    }

    /// <summary>A file bears the number of its class, so that none is given twice.</summary>
    void CheckNumbers()
    {
        foreach (var (file, record) in files.Records)
        {
            int? id = record switch { EntityInfo thing => thing.ClassId, GameInfo mode => mode.ClassId, _ => null };
            if (id != null && !Path.GetFileNameWithoutExtension(file).EndsWith($"_{id}")) Report(file, "ClassId", $"ClassId is {id}, but the file has another number in its name.");
            if (record is SkillInfo { ActionType: MyActionType.Idle }) files.Problems.Add(new ConfigProblem(file, 0, "ActionType is missing: what its caster does meanwhile."));
        }
    }

    /// <summary>What the list of its folder doesn't name is never read.</summary>
    void CheckLists()
    {
        // Modes read it by its name.
        const string common = "grid_terrain";
        var skills = files.Records.Where(static entry => entry.Record is SkillInfo).Select(static entry => (Path.ChangeExtension(entry.File, null) + "/", "trigger_list.json"));
        foreach (var (folder, list) in skills.Concat(
        [
            (GameEntityManager.Folder, "entity_list.txt"), (GridTerrainManager.Folder, "entity_list.txt"), (GameManager.Folder, "game_list.txt"),
            (AnimationManager.Folder, "animation_list.txt"), (IndicateInfoManager.Folder, "indicate_list.txt"),
        ]))
        {
            var listed = ListedName().Matches(ResouceUtils.LoadText(folder + list) ?? "").Select(static name => Path.GetFileNameWithoutExtension(name.Value)).ToHashSet();
            foreach (var name in Host.Current.Content.List(folder.TrimEnd('/')).Except([.. listed, Path.GetFileNameWithoutExtension(list), common]))
                files.Problems.Add(new ConfigProblem(folder + list, 0, $"{name} is not listed."));
        }
    }

    [GeneratedRegex("[^\\s\"]+")] private static partial Regex ListedName();

    /// <summary>
    /// Names the line that has the member, and the number if one is given, if it is in this file and not in one that it begins with.
    /// Without a number it must be the only one.
    /// </summary>
    void Report(string file, string name, string message, int? id = null)
    {
        var lines = ResouceUtils.LoadText(file)?.Split('\n') ?? [];
        int[] fitting = [.. lines.Index().Where(line => line.Item.Contains($"\"{name}\"") && (id == null || Regex.IsMatch(line.Item, $@"\b{id}\b"))).Select(line => line.Index + 1)];
        files.Problems.Add(new ConfigProblem(file, fitting.Length == 1 || id != null ? fitting.FirstOrDefault() : 0, message));
    }
}
