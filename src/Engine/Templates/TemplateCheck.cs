using System.Reflection;

namespace Engine;

/// <summary>Reads all templates, scenes, animators and animation clips of the content and finds their mistakes.</summary>
public static class TemplateCheck
{
    /// <returns>The number of files, and the problems.</returns>
    public static (int Count, List<TemplateException> Problems) Run()
    {
        Templates.Reset();
        var problems = new List<TemplateException>();
        var paths = GetPaths("Prefabs").Concat(GetPaths("Scene")).ToList();
        foreach (var path in paths.Where(IsStandalone))
            if (Templates.Build(path, problems, thorough: true) is { } template)
                problems.AddRange([.. FindMissingClips(template), .. FindMissingTargets(template)]);
        // Remove duplicates, because the mistakes of a template are found again in every template that is based on it.
        problems = [.. problems.DistinctBy(problem => problem.Message)];
        var count = paths.Count + Read<AnimatorController>("Animator", problems) + Read<PropertyAnimation>("Clip", problems);
        return (count, problems);
    }

    /// <summary>
    /// Whether a template can be used on its own. Templates whose name starts with an underscore are only bases for others.
    /// </summary>
    static bool IsStandalone(string path) => !path.Contains("/_");

    /// <summary>
    /// Finds animator states that can't play, because neither the model nor the content has their clip. Skips models whose file is missing,
    /// because that is a problem of its own.
    /// </summary>
    static IEnumerable<TemplateException> FindMissingClips(SceneObject template) =>
        from played in GetContentClips(template)
        where !Resources.Exists<PropertyAnimation>(played.Clip)
        let model = GetModel(played.Animator)
        where model is not { File: null }
        let names = (model?.File?.Clips.Keys ?? []).Concat(model?.Clips?.Clips.Keys ?? [])
        select played.State.Markup.Error($"{template.Name} has no clip {played.Clip}.{Base.Spelling.Hint(played.Clip, names)}");

    /// <summary>Returns the animator states whose clip isn't part of a model.</summary>
    static IEnumerable<(Animator Animator, AnimatorController.State State, string Clip)> GetContentClips(SceneObject template) =>
        from animator in template.FindAllInChildren<Animator>(includeInactive: true)
        from layer in animator.Controller?.Layers ?? []
        from state in layer.States.Values
        where state.Clip != null && GetModel(animator)?.FindClip(state.Clip) == null
        select (animator, state, state.Clip);

    static Model? GetModel(Animator animator) => animator.Model ?? animator.Obj.FindInChildren<Model>(includeInactive: true);

    /// <summary>Finds animation tracks whose target doesn't exist, and events that no component handles.</summary>
    static IEnumerable<TemplateException> FindMissingTargets(SceneObject template)
    {
        var autoplayed = template.FindAllInChildren<AutoplayAnimation>(includeInactive: true).Select(shown => (shown.Obj, shown.Motion));
        var played = from state in GetContentClips(template)
                     where Resources.Exists<PropertyAnimation>(state.Clip)
                     select (state.Animator.Obj, Motion: Resources.Find<PropertyAnimation>(state.Clip));
        return from moved in autoplayed.Concat(played)
               where moved.Motion != null
               let missingTargets = moved.Motion.Tracks.Select(track => GetProblem(() => AnimationTarget.Find(moved.Obj, track)))
               let unhandledEvents = moved.Motion.Events.Select(sent => FindUnhandled(moved.Obj, sent))
               from problem in missingTargets.Concat(unhandledEvents)
               where problem != null
               select problem;
    }

    static TemplateException? FindUnhandled(SceneObject obj, PropertyAnimation.TimedEvent sent)
    {
        var handlers = obj.Components.Select(component => component.Class.FindMessageHandler(sent.Message)).OfType<MethodInfo>().ToArray();
        if (handlers.Length == 0) return sent.Markup.Error($"No component of {obj.Name} has a method {sent.Message}.");
        var wrong = Array.Find(handlers, method => method.GetParameters() is [var parameter] && !CanTakeText(parameter));
        return wrong == null ? null
            : sent.Markup.Error($"{wrong.DeclaringType!.Name}.{wrong.Name} must take a string or nothing, because an animation calls it.");

        static bool CanTakeText(ParameterInfo parameter) => parameter.ParameterType.IsAssignableFrom(typeof(string));
    }

    static int Read<T>(string folder, List<TemplateException> problems) where T : class, IResource<T>
    {
        var paths = GetPaths(folder).ToList();
        problems.AddRange(paths.Select(path => GetProblem(() => T.Load(path))).OfType<TemplateException>());
        return paths.Count;
    }

    static TemplateException? GetProblem(Action step)
    {
        try { step(); }
        catch (TemplateException problem) { return problem; }
        return null;
    }

    /// <summary>Returns all short names that templates define.</summary>
    internal static IEnumerable<TemplateNode.ShortName> GetShortNames() => GetPaths("Prefabs").SelectMany(path =>
    {
        try { return Templates.LoadNode(path)?.ShortNames ?? []; }
        catch (TemplateException) { return []; }
    }).Distinct();

    /// <summary>Returns the names of all standalone templates in a folder, as code refers to them.</summary>
    public static IEnumerable<string> GetNames(string folder) =>
        GetPaths(folder).Where(IsStandalone).Select(path => path[$"Bundles/{folder}/".Length..]);

    /// <summary>Returns the paths of all XML files in a folder, without their extension.</summary>
    static IEnumerable<string> GetPaths(string folder)
    {
        var root = Path.Combine(Resources.Files.Root, "Bundles", folder);
        if (!Directory.Exists(root)) return [];
        return Directory.EnumerateFiles(root, "*.xml", SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            .Select(file => Path.GetRelativePath(Resources.Files.Root, file)[..^4].Replace('\\', '/'));
    }
}
