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
                if (Templates.Build(path, problems, thorough: true) is { } template) problems.AddRange(MissingClips(template).Concat(MissingTargets(template)));
                for (var i = problems.Count - 1; i >= seen; i--)
                    if (problems.FindIndex(p => p.Message == problems[i].Message) < i) problems.RemoveAt(i);
            }
        count += Read<AnimatorController>("Animator", problems) + Read<Motion>("Clip", problems);
        return (count, problems);
    }

    /// <summary>States that would play nothing: neither the model nor the content has their clip.</summary>
    static IEnumerable<TemplateException> MissingClips(SceneObject template) =>
        from animator in template.GetAllBelow<Animator>(inactiveToo: true)
        let model = ModelOf(animator)
        from layer in animator.Controller?.Layers ?? []
        from state in layer.States.Values
        where state.Clip is { } clip && model?.FindClip(clip) == null && !Resources.Exists<Motion>(clip)
        let names = (model?.File?.Clips.Keys ?? []).Concat(model?.Clips?.Clips.Keys ?? [])
        select new TemplateException(state.Markup.File, state.Markup.Line,
            $"{template.Name} has no clip {state.Clip}.{Base.Spelling.Hint(state.Clip!, names)}");

    static Model? ModelOf(Animator animator) => animator.Model ?? animator.Obj.GetBelow<Model>(inactiveToo: true);

    /// <summary>Fields that a motion would move, and that nothing has.</summary>
    static IEnumerable<TemplateException> MissingTargets(SceneObject template)
    {
        var moved = template.GetAllBelow<OpenMotion>(inactiveToo: true).Select(shown => (shown.Obj, shown.Motion)).Concat(
            from animator in template.GetAllBelow<Animator>(inactiveToo: true)
            from layer in animator.Controller?.Layers ?? []
            from state in layer.States.Values
            where state.Clip is { } clip && ModelOf(animator)?.FindClip(clip) == null && Resources.Exists<Motion>(clip)
            select (animator.Obj, Resources.Find<Motion>(state.Clip!)));
        foreach (var (obj, motion) in moved)
            foreach (var track in motion?.Tracks ?? [])
            {
                TemplateException? problem = null;
                try { MotionTarget.Find(obj, track); }
                catch (TemplateException missing) { problem = missing; }
                if (problem != null) yield return problem;
            }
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

    /// <summary>All short names that templates offer.</summary>
    internal static IEnumerable<TemplateNode.Short> Shorts() => Paths("Prefabs").SelectMany(path =>
    {
        try { return Templates.Node(path)?.Shorts ?? []; }
        catch (TemplateException) { return []; }
    }).Distinct();

    /// <summary>The names of all whole templates of a folder, as code gives them.</summary>
    public static IEnumerable<string> Names(string folder) =>
        Paths(folder).Where(path => !path.Contains("/_")).Select(path => path[$"Bundles/{folder}/".Length..]);

    /// <summary>The names of all XML files of a folder.</summary>
    static IEnumerable<string> Paths(string folder)
    {
        var root = Path.Combine(Resources.Files.Root, "Bundles", folder);
        return !Directory.Exists(root) ? [] : Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(file => Path.GetRelativePath(Resources.Files.Root, file)[..^4].Replace('\\', '/'));
    }
}
