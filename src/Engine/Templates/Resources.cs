using System.Collections.Concurrent;
using Base;

namespace Engine;

/// <summary>Something that is loaded from a content file and shared by all who name it: a sprite, a model, a sound.</summary>
public interface IResource<TSelf> where TSelf : class, IResource<TSelf>
{
    /// <summary>The folder below Bundles that short names start from ("Image").</summary>
    static abstract string Folder { get; }

    /// <summary>Loads a resource by its full name without extension; none when there is none. May fail with a reason.</summary>
    static abstract TSelf? Load(string path);
}

/// <summary>Content that has been loaded, by name. A missing or broken resource is none, and is told once.</summary>
public static class Resources
{
    sealed class Entry(object? resource)
    {
        public object? Strong = resource;
        public readonly WeakReference? Weak = resource == null ? null : new(resource);
    }

    static readonly ConcurrentDictionary<(Type Kind, string Path), Lazy<Entry>> loaded = new();

    /// <summary>Where content is read from.</summary>
    public static ContentFiles Files { get; set; } = ContentFiles.Shipped;

    /// <param name="name">Below the folder of its kind ("stickers/star") or whole ("Bundles/Image/stickers/star").</param>
    public static T? Find<T>(string name) where T : class, IResource<T>
    {
        var key = (typeof(T), FullName(name, T.Folder));
        // Whoever asks while another thread still loads waits for it.
        var loading = loaded.GetOrAdd(key, static key => new(() => new(Load<T>(key.Path))));
        var entry = loading.Value;
        if (entry.Strong is T ready) return ready;
        if (entry.Weak == null) return null;
        if (entry.Weak.Target is T still)
        {
            entry.Strong = still;
            return still;
        }
        loaded.TryRemove(new(key, loading));
        return Find<T>(name);
    }

    /// <summary>What may well be missing: then there is none, and nobody is told.</summary>
    public static T? FindOptional<T>(string name) where T : class, IResource<T> => Exists<T>(name) ? Find<T>(name) : null;

    /// <summary>Begins to load what will soon be needed, beside whatever else goes on.</summary>
    public static void Preload<T>(params ReadOnlySpan<string> names) where T : class, IResource<T>
    {
        foreach (var name in names) ThreadPool.QueueUserWorkItem(static name => Find<T>(name), name, preferLocal: false);
    }

    static T? Load<T>(string path) where T : class, IResource<T>
    {
        try
        {
            if (T.Load(path) is { } resource) return resource;
            Loop.Log.Error($"There is no {typeof(T).Name} {path}.");
        }
        catch (Exception error)
        {
            Loop.Log.Error($"{typeof(T).Name} {path} can't be used: {error.Message}");
        }
        return null;
    }

    /// <summary>Whether there is a file of that name; loads nothing.</summary>
    public static bool Exists<T>(string name) where T : class, IResource<T> => Files.Find(FullName(name, T.Folder)) != null;

    /// <summary>Lets go of all resources that nothing else holds.</summary>
    public static void Release()
    {
        foreach (var entry in loaded.Values)
            if (entry.IsValueCreated) entry.Value.Strong = null;
    }

    /// <summary>Forgets everything, the missing ones too.</summary>
    public static void Reset() => loaded.Clear();

    internal static string FullName(string name, string folder) =>
        name.StartsWith("Bundles/", StringComparison.Ordinal) ? name : $"Bundles/{folder}/{name}";
}
