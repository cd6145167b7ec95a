using System.Collections.Concurrent;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>Finds mistakes in the content and tells each with file and line.</summary>
static class CheckCommand
{
    public static int Run(Options options)
    {
        ComponentCatalogue.Add(typeof(MeManager).Assembly);
        if (options.Has("schema"))
        {
            TemplateSchema.Write(Console.Out);
            return 0;
        }
        var (templates, tables, problems) = Check();
        if (options.Has("list")) List();
        foreach (var problem in problems) Console.WriteLine(problem);
        Console.WriteLine($"{templates} templates, {tables} tables, {problems.Length} problems");
        return problems.Length == 0 ? 0 : 1;
    }

    /// <summary>Looks at the content that the engine reads from, and at the keys in the sources beside it.</summary>
    public static (int Templates, int Tables, string[] Problems) Check()
    {
        Loop.Log = new Log(null);
        var host = new Host { Content = Resources.Files, Log = Loop.Log };
        Host.Current = host;
        ReadTables();
        // What is logged from here on is a problem too: a picture that can't be read, a broken sound.
        var logged = new ConcurrentQueue<string>();
        Loop.Log.MessageLogged += (level, message) =>
        {
            if (level == LogLevel.Error) logged.Enqueue(message);
        };

        var client = Path.Combine(Path.GetDirectoryName(Resources.Files.Root)!, "src", "Client");
        var sources = Task.Run(() => SourceTextKeys.Problems(client).ToArray());
        var sounds = Task.Run(SoundCheck.Run);
        var tables = Task.Run(() =>
        {
            Host.Current = host;
            return ConfigCheck.Run(new ConfigUsageScanner());
        });
        var (templates, mistakes) = TemplateCheck.Run();
        sounds.Wait();
        string[] told =
        [
            .. tables.Result.Select(FormatProblem),
            .. mistakes.Concat(sources.Result).Select(mistake => mistake.Message),
            .. MissingAssets.Problems(),
        ];
        var others = logged.Where(line => !told.Any(problem => IsSame(problem, line)));
        var files = Directory.EnumerateFiles(Path.Combine(Resources.Files.Root, "Bundles", "Config"), "*", SearchOption.AllDirectories);
        return (templates, files.Count(), [.. ProblemFilter.RemoveConsequences([.. told.Concat(others).Distinct()])]);
    }

    /// <summary>Templates and sources name what these hold. What is wrong with them is found later.</summary>
    static void ReadTables()
    {
        Action[] tables =
        [
            GameEntityManager.Instance.Init, GameManager.Instance.Init, RewardManager.Instance.Init, LanguageManager.Instance.Init,
            BottomDialogManager.Instance.Init,
        ];
        try { ConfigException.Collect(tables); }
        catch (ConfigException) { }
    }

    /// <summary>What is named in vain is logged, too, without its line; and so is what can't be read.</summary>
    static bool IsSame(string problem, string logged) => logged.EndsWith(problem)
        || logged.StartsWith("There is no ") && problem.Contains(logged.Split('/', 3)[^1].TrimEnd('.'));

    /// <summary>Editors open the file at the line.</summary>
    static string FormatProblem(ConfigProblem problem)
    {
        var line = problem.Line > 0 ? $"({problem.Line})" : "";
        return $"content/{problem.File}{line}: {problem.Message}";
    }

    /// <summary>Everything that the game knows, kind by kind: classes, skills and modes.</summary>
    static void List()
    {
        foreach (var kind in GameEntityManager.Instance.EntityInfoDict.Values.GroupBy(info => info.EntityType).OrderBy(kind => kind.Key))
            Print($"{kind.Key}", kind.Select(info => (info.ClassId, info.Name)));
        Print("Modes", GameManager.Instance.GameInfoDict.Values.Select(mode => (mode.ClassId, mode.Name)));

        static void Print(string kind, IEnumerable<(int Id, string Name)> classes)
        {
            var named = from entry in classes
                        orderby entry.Id
                        select $"{entry.Id} {LanguageManager.Instance.GetText(entry.Name, "en_US")}".TrimEnd();
            Console.WriteLine($"{kind}: {string.Join(", ", named)}");
        }
    }
}
