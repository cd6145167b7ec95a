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
        Host.Current = new Host { Log = Loop.Log };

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
}
