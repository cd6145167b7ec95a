using Base;
using Common;
using Engine;

namespace App;

/// <summary>Finds mistakes in the content and tells each with file and line.</summary>
static class CheckCommand
{
    public static int Run(Options options)
    {
        ComponentCatalogue.Add(typeof(Client.MeManager).Assembly);
        if (options.Has("schema"))
        {
            TemplateSchema.Write(Console.Out);
            return 0;
        }
        // What is logged on the way is a problem too: a picture that can't be read, a table with a hole.
        var logged = new List<string>();
        Loop.Log = new Log(null);
        Loop.Log.Written += (level, message) => { if (level == LogLevel.Error) logged.Add(message); };
        Client.LanguageManager.Instance.Init();
        Host.Current = new Host { Log = Loop.Log, GetText = key => Client.LanguageManager.Instance.GetText(key, "en_US") };
        if (options.Has("list")) List();

        var (templates, mistakes) = TemplateCheck.Run();
        var config = ConfigCheck.Run();
        var problems = mistakes.Select(mistake => mistake.Message)
            .Concat(config.Select(problem => problem.ToString()))
            .Concat(logged).Distinct().ToArray();
        foreach (var problem in problems) Console.WriteLine(problem);
        var tables = Directory.EnumerateFiles(Path.Combine(ContentFolder.Path, "Bundles", "Config"), "*", SearchOption.AllDirectories).Count();
        Console.WriteLine($"{templates} templates, {tables} tables, {problems.Length} problems");
        return problems.Length == 0 ? 0 : 1;
    }

    /// <summary>Everything that the game knows, kind by kind: classes, skills and modes.</summary>
    static void List()
    {
        GameEntityManager.Instance.Init();
        GameManager.Instance.Init();
        foreach (var kind in GameEntityManager.Instance.EntityInfoDict.Values.GroupBy(info => info.EntityType).OrderBy(kind => kind.Key))
            Console.WriteLine($"{kind.Key}: {string.Join(", ", kind.OrderBy(info => info.ClassId).Select(info => Named(info.ClassId, info.Name)))}");
        Console.WriteLine($"Modes: {string.Join(", ", GameManager.Instance.GameInfoDict.Values.OrderBy(mode => mode.ClassId).Select(mode => Named(mode.ClassId, mode.Name)))}");

        static string Named(int id, string? key) => string.IsNullOrEmpty(key) ? $"{id}" : $"{id} {Host.Current.GetText(key)}";
    }
}
