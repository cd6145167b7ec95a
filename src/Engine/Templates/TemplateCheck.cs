namespace Engine;

/// <summary>Reads every template, scene, animator and clip of the content and finds all that is wrong with them.</summary>
public static class TemplateCheck
{
    /// <returns>How many were read, and the problems.</returns>
    public static (int Count, List<TemplateException> Problems) Run()
    {
        var (count, problems) = (0, new List<TemplateException>());
        Templates.Reset();
        foreach (var folder in new[] { "Prefabs", "Scene" })
            foreach (var path in Paths(folder))
            {
                count++;
                // Names with a line before them stand only for what others start from.
                if (path.Contains("/_")) continue;
                var seen = problems.Count;
                Templates.Build(path, problems);
                for (var i = problems.Count - 1; i >= seen; i--)
                    if (problems.FindIndex(p => p.Message == problems[i].Message) < i) problems.RemoveAt(i);
            }
        count += Read<AnimatorController>("Animator", problems) + Read<Motion>("Clip", problems);
        return (count, problems);
    }

    static int Read<T>(string folder, List<TemplateException> problems) where T : class, IResource<T>
    {
        var count = 0;
        foreach (var path in Paths(folder))
        {
            count++;
            try { T.Load(path); }
            catch (TemplateException problem) { problems.Add(problem); }
        }
        return count;
    }

    /// <summary>The names of all XML files of a folder.</summary>
    static IEnumerable<string> Paths(string folder)
    {
        var root = Path.Combine(Resources.Files.Root, "Bundles", folder);
        return !Directory.Exists(root) ? [] : Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(file => Path.GetRelativePath(Resources.Files.Root, file)[..^4].Replace('\\', '/'));
    }
}
