using System.Collections.Concurrent;
using Base;

namespace Engine;

/// <summary>A resource that is loaded from a content file and shared by all its users, such as a sprite, a model or a sound.</summary>
public interface IResource<TSelf> where TSelf : class, IResource<TSelf>
{
    /// <summary>The folder below Bundles to which short names are relative ("Image").</summary>
    static abstract string Folder { get; }

    /// <summary>Loads a resource by its full name without extension. Returns null if it doesn't exist; may throw if it is broken.</summary>
    static abstract TSelf? Load(string path);
}

/// <summary>Loaded content by name. Missing and broken resources are null, which is logged once.</summary>
public static class Resources
{
    sealed class Entry(object? resource)
    {
        public object? Strong = resource;
        public readonly WeakReference? Weak = resource == null ? null : new(resource);
    }

    static readonly ConcurrentDictionary<(Type Kind, string Path), Lazy<Entry>> entries = new();

    /// <summary>The files that resources are loaded from.</summary>
    public static ContentFiles Files { get; set; } = ContentFiles.Shipped;

    /// <param name="name">Relative to the folder of its type ("stickers/star") or complete ("Bundles/Image/stickers/star").</param>
    public static T? Find<T>(string name) where T : class, IResource<T>
    {
        var key = (typeof(T), FullName(name, T.Folder));
        // If another thread is already loading the resource, this one waits for it.
        var loading = entries.GetOrAdd(key, static key => new(() => new(Load<T>(key.Path))));
        var entry = loading.Value;
        if (entry.Strong is T ready) return ready;
        if (entry.Weak == null) return null;
        if (entry.Weak.Target is T alive)
        {
            entry.Strong = alive;
            return alive;
        }
        entries.TryRemove(new(key, loading));
        return Find<T>(name);
    }

    /// <summary>Like <see cref="Find{T}"/>, but returns null without logging an error if the resource doesn't exist.</summary>
    public static T? FindOptional<T>(string name) where T : class, IResource<T> => Exists<T>(name) ? Find<T>(name) : null;

    /// <summary>Starts loading resources in the background, before they are needed.</summary>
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

    /// <summary>Whether there is a file with that name. Doesn't load it.</summary>
    public static bool Exists<T>(string name) where T : class, IResource<T> => Files.Find(FullName(name, T.Folder)) != null;

    /// <summary>Releases all resources that nothing else references.</summary>
    public static void Release()
    {
        foreach (var entry in entries.Values)
            if (entry.IsValueCreated) entry.Value.Strong = null;
    }

    /// <summary>Forgets all resources, including which ones are missing.</summary>
    public static void Reset() => entries.Clear();

    internal static string FullName(string name, string folder) =>
        name.StartsWith("Bundles/", StringComparison.Ordinal) ? name : $"Bundles/{folder}/{name}";
}
