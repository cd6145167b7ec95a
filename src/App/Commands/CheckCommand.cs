using System.Collections.Concurrent;
using Base;
using Client;
using Common;
using Engine;

namespace App;

/// <summary>The "check" command: finds errors in the game's content and prints them with file and line.</summary>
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
        if (options.Has("list")) PrintClasses();
        foreach (var problem in problems) Console.WriteLine(problem);
        Console.WriteLine($"{templates} templates, {tables} tables, {problems.Length} problem{(problems.Length == 1 ? "" : "s")}");
        return problems.Length == 0 ? 0 : 1;
    }

    /// <summary>Checks the content files, and the text keys in the client's source code.</summary>
    public static (int Templates, int Tables, string[] Problems) Check()
    {
        Loop.Log = new Log(null);
        var host = new Host { Content = Resources.Files, Log = Loop.Log };
        Host.Current = host;
        ReadTables();
        // Errors logged from here on count as problems too, such as an unreadable image or a broken sound.
        var logged = new ConcurrentQueue<string>();
        Loop.Log.MessageLogged += (level, message) =>
        {
            if (level == LogLevel.Error) logged.Enqueue(message);
        };

        var client = Path.Combine(Path.GetDirectoryName(Resources.Files.Root)!, "src", "Client");
        var sources = Task.Run(() => SourceTextKeys.FindProblems(client).ToArray());
        var sounds = Task.Run(SoundCheck.Run);
        var tables = Task.Run(() =>
        {
            Host.Current = host;
            return ConfigCheck.Run(new ConfigUsageScanner());
        });
        var (templates, templateProblems) = TemplateCheck.Run();
        sounds.Wait();
        string[] reported =
        [
            .. tables.Result.Select(FormatProblem),
            .. templateProblems.Concat(sources.Result).Concat(OpenedWindows.FindProblems(client)).Select(problem => problem.Message),
            .. MissingAssets.FindProblems(), .. CopiedClassIds.FindProblems(),
        ];
        var others = logged.Where(line => !reported.Any(problem => IsDuplicate(problem, line)));
        var files = Directory.EnumerateFiles(Path.Combine(Resources.Files.Root, "Bundles", "Config"), "*", SearchOption.AllDirectories);
        return (templates, files.Count(), [.. ProblemFilter.RemoveConsequences([.. reported.Concat(others).Distinct()])]);
    }

    /// <summary>
    /// Loads the tables that templates and sources refer to. Errors in them are ignored here, because later checks report them.
    /// </summary>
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

    /// <summary>
    /// Whether a logged error repeats a reported problem. Missing and unreadable files are logged too, but without
    /// saying where they are used.
    /// </summary>
    static bool IsDuplicate(string problem, string logged) => logged.EndsWith(problem)
        || logged.StartsWith("There is no ") && problem.Contains(logged.Split('/', 3)[^1].TrimEnd('.'));

    /// <summary>Formats a problem so that editors can open the file at the line.</summary>
    static string FormatProblem(ConfigProblem problem)
    {
        var line = problem.Line > 0 ? $"({problem.Line})" : "";
        return $"content/{problem.File}{line}: {problem.Message}";
    }

    /// <summary>Prints all entity classes, skills and modes, grouped by kind.</summary>
    static void PrintClasses()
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
